import { asRecord } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { number, record, text } from '@/kit/fields'
import { REQUEST_KEY_VALID_MS } from '@/kit/network'
import { t } from '@/kit/text'
import { replace, type SubRoute } from '@/community/core/routes'
import { useUnsentRecord } from '../../inputs/unsentForm'
import { useLateSave } from '../../page/lateSaves'

/** The first try without an answer; `form` is what it sent, as JSON. */
const readTry = record({ time: number, form: text })

/**
 * The form of a withdrawal, which comes back as with `useUnsentRecord`. After a lost answer the next try counts as the
 * same, but only for as long as its request key, and unless the form has changed. Otherwise `send` doesn't pay out, or
 * the money could leave twice: `records` shows what became of the first try.
 */
export function usePayoutForm<Form extends object>(
  key: string,
  read: (kept: unknown) => Form,
  records: SubRoute,
) {
  const noteSaved = useLateSave()
  const { form, clear } = useUnsentRecord(
    key,
    (kept) => ({ ...read(kept), unanswered: readTry(asRecord(kept).unanswered) }),
    { isPrivate: true },
  )

  /** The most that can be withdrawn. Undefined while the first try may have taken its amount from `available`. */
  const limitOf = (available?: string) => (form.unanswered.time ? undefined : available)

  /** Resolves with undefined if the member is to look at the records first. */
  async function send<Reply>(payOut: () => Promise<Reply>): Promise<Reply | undefined> {
    const typed = JSON.stringify(read(form))
    if (!form.unanswered.time) form.unanswered = { time: Date.now(), form: typed }
    const isChanged = form.unanswered.form !== typed
    if (isChanged || Date.now() - form.unanswered.time >= REQUEST_KEY_VALID_MS) {
      // A changed form is another withdrawal, which may still be wanted.
      if (isChanged) form.unanswered = readTry(undefined)
      else clear()
      toast(t('payout.unknown'))
      await replace(records)
      return undefined
    }
    try {
      const reply = await payOut()
      clear()
      noteSaved()
      return reply
    } catch (reason) {
      if (!isUnanswered(reason)) form.unanswered = readTry(undefined)
      throw reason
    }
  }

  return { form, limitOf, send }
}
