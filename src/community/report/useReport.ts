import { reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { onLoad, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getUserCardInfo } from '@/community/api/members'
import { getReportReason, reportComment, reportForum, reportUser } from '@/community/api/reports'
import { onLaunched } from '@/community/core/launched'
import { historyBack } from '@/community/core/navigation/back'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { useDelay } from '@/community/ui/page/delay'

/** The id of the reason that the member writes. */
export const OTHER_REASON = '0'

const LEAVE_DELAY_MS = 1000
const SENDERS = new Map([
  ['forum', reportForum],
  ['comment', reportComment],
  ['user', reportUser],
])

export function useReport() {
  const { type = '', id = '', to_uid = '' } = usePage().query
  const delay = useDelay()
  const card = useRecord(() => getUserCardInfo({ uid: to_uid, type: 'need' }))
  const reasons = useRecord(getReportReason)
  const reason = ref<string>()
  const otherReason = useUnsentText(`report:${type}:${id || to_uid}`)
  const isSent = ref(false)

  const submit = useAction(async () => {
    const send = SENDERS.get(type)
    if (!reason.value) return toast(t('report.needsReason'))
    if (!send) return toast(t('report.unknown'))
    toast(
      await send({ to_uid, content: parseInt(id), reason: reason.value, other_reason: otherReason.value }),
    )
    isSent.value = true
    otherReason.value = ''
    delay(LEAVE_DELAY_MS, historyBack)
  })

  onLoad(async () => {
    await onLaunched
    await Promise.all([to_uid && card.reload(), reasons.reload()])
  })

  return reactive({ card, reasons, reason, otherReason, isSent, submit })
}
