/*
 * Collects the reason for reporting a post, a comment or a member, and sends it. The page's query
 * says what is reported; loading waits for the launch, then fetches the reasons and, if the member
 * may be named, their card at the same time. The input is held as an unsent record, which is
 * cleared only after the report has gone through, so a failed request leaves it in place.
 */
import { reactive, toRef } from 'vue'
import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { record, text } from '@/kit/fields'
import { onLoad, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getUserCardInfo } from '@/community/api/members'
import { getReportReason, reportComment, reportForum, reportUser } from '@/community/api/reports'
import { onLaunched } from '@/community/core/launched'
import { returnToOpener } from '@/community/core/navigation/back'
import { useUnsentRecord } from '@/community/ui/inputs/unsentForm'

/** The id of the reason that the member writes. */
export const OTHER_REASON = '0'

const LEAVE_DELAY_MS = 1000
const readForm = record({ reason: text, otherReason: text })
/**
 * Looked up by the `type` of the query; an unknown one finds no sender, and `submit` ends with a
 * notice.
 */
const SENDERS = new Map([
  ['forum', reportForum],
  ['comment', reportComment],
  ['user', reportUser],
])

export function useReport() {
  const { type = '', id = '', to_uid = '', anonymous } = usePage().query
  /** The back-end may send whose an anonymous text is: their card would give them away. */
  const isNamed = Boolean(to_uid) && !anonymous
  const card = useRecord(() => getUserCardInfo({ uid: to_uid, type: 'need' }))
  const reasons = useRecord(getReportReason)
  // Without an `id` the key uses the member's, so that drafts about two members stay apart.
  const { form, clear } = useUnsentRecord(`report:${type}:${id || to_uid}`, readForm)

  const submit = useAction(async () => {
    const send = SENDERS.get(type)
    if (!form.reason) return toast(t('report.needsReason'))
    if (!send) return toast(t('report.unknown'))
    toast(await send({ to_uid, content: parseInt(id), reason: form.reason, other_reason: form.otherReason }))
    // What was sent shows until the page closes.
    await delay(LEAVE_DELAY_MS)
    clear()
    return returnToOpener
  })

  onLoad(async () => {
    await onLaunched
    await Promise.all([isNamed && card.reload(), reasons.reload()])
  })

  // `toRef` keeps both fields tied to the form; copied values would cut the input off from what is
  // sent.
  return reactive({
    isNamed,
    card,
    reasons,
    reason: toRef(form, 'reason'),
    otherReason: toRef(form, 'otherReason'),
    submit,
  })
}
