import { choose, loadingHider, showLoading, toast } from '@/kit/feedback'
import { pressBack, useChannel, usePageTimer, useUntilVisible } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { openPagePopup } from '@/phone/core/pagePopup'
import { delSubRoute } from '../api'
import type { TripHandOver } from '../model'

const LEAVE_DELAY_MS = 2000

/** Returns the function that opens the menu. A deleted trip's page closes by itself. */
export function useDeleteTrip({ carVin = '', fenceData }: TripHandOver): () => Promise<void> {
  const untilVisible = useUntilVisible()
  const channel = useChannel<'/pages/baseInfo/itineraryDetails/itineraryDetails'>()
  const { after } = usePageTimer()
  let isDeleted = false

  const remove = useAction(async () => {
    showLoading(t('app.loading'), { mask: true })
    await delSubRoute(carVin, fenceData)
      .finally(loadingHider())
      .finally(() => channel.emit('updated'))
    isDeleted = true
    toast({ text: t('tip.delete_success'), icon: 'success' })
    after(LEAVE_DELAY_MS, () => void untilVisible().then(pressBack))
  })

  return async () => {
    if (isDeleted || remove.isBusy) return
    if ((await choose({ entries: [t('app.deleteRoute')] })) === undefined) return
    const popup = await openPagePopup({
      title: t('app.alert'),
      content: t('app.deleteRouteTips'),
      closeable: true,
      btnList: [
        { name: 'cancel', text: t('btn.cancel'), btnClass: 'text-color1' },
        { name: 'confirm', text: t('btn.sure'), btnClass: 'danger' },
      ],
    })
    popup.once('onEvent', ({ name }) => name === 'confirm' && void remove())
  }
}
