import { asNumber, asRecord } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { REQUEST_KEY_VALID_MS } from '@/kit/network'
import { t } from '@/kit/text'
import { replace, type SubRoute } from '@/community/core/routes'
import { useUnsentRecord } from '../../inputs/unsentForm'

/**
 * The form of a withdrawal, which comes back as with `useUnsentRecord`. After a lost answer the next try counts as the
 * same, but only for as long as its request key. Later `send` doesn't pay out again: the form ends, and `records` shows
 * what became of it.
 */
export function usePayoutForm<Form extends object>(
  key: string,
  read: (kept: unknown) => Form,
  records: SubRoute,
) {
  const { form, clear } = useUnsentRecord(
    key,
    // `sentAt` is the time of the first try without an answer.
    (kept) => ({ ...read(kept), sentAt: asNumber(asRecord(kept).sentAt) }),
    { isPrivate: true },
  )

  /** Resolves with undefined if the member is to look at the records first. */
  async function send<Reply>(payOut: () => Promise<Reply>): Promise<Reply | undefined> {
    form.sentAt ||= Date.now()
    if (Date.now() - form.sentAt >= REQUEST_KEY_VALID_MS) {
      clear()
      toast(t('payout.unknown'))
      await replace(records)
      return undefined
    }
    try {
      const reply = await payOut()
      clear()
      return reply
    } catch (reason) {
      if (!isUnanswered(reason)) form.sentAt = 0
      throw reason
    }
  }

  return { form, send }
}
