/*
 * Asks twice before it deletes a trip: a menu comes first, then a popup whose `confirm` event
 * starts `remove`. That waits for `delSubRoute` under a masking loader, emits `updated` on the
 * page's channel, and ends two seconds after the success toast.
 */
import { delay } from '@/kit/delay'
import { choose, loadingHider, showLoading, toast } from '@/kit/feedback'
import { pressBack, useChannel } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { openPagePopup } from '@/phone/core/pagePopup'
import { delSubRoute } from '../api'
import type { TripHandOver } from '../model'

const LEAVE_DELAY_MS = 2000

/** Returns the function that opens the menu. A deleted trip's page closes by itself. */
export function useDeleteTrip({ carVin = '', fenceData }: TripHandOver): () => Promise<void> {
  const channel = useChannel<'/pages/baseInfo/itineraryDetails/itineraryDetails'>()

  const remove = useAction(async () => {
    showLoading(t('app.loading'), { mask: true })
    // Both steps also run when the deletion fails, so the loader goes and `updated` is sent either
    // way; the toast and the leaving are then skipped.
    await delSubRoute(carVin, fenceData)
      .finally(loadingHider())
      .finally(() => channel.emit('updated'))
    toast({ text: t('tip.delete_success'), icon: 'success' })
    await delay(LEAVE_DELAY_MS)
    // The function is returned, not called here.
    return pressBack
  })

  return async () => {
    // Keeps the menu shut while a deletion is under way.
    if (remove.isBusy) return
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
