import { shallowRef } from 'vue'
import { isCancelled, isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { number, record, text } from '@/kit/fields'
import { fingerprint, networkStatus, REQUEST_KEY_VALID_MS } from '@/kit/network'
import { t } from '@/kit/text'
import { replace, type SubRoute } from '@/community/core/routes'
import { useUnsentRecord } from '../../inputs/unsentForm'
import { unsettled } from '../unsettled'

/** The first try without an answer; `payout` is a fingerprint of what it sent. */
const readTry = record({ time: number, payout: text })
type Try = ReturnType<typeof readTry>

const isOffline = (): boolean => !networkStatus().isConnected

/**
 * The form of a withdrawal, which comes back as with `useUnsentRecord`. After a lost answer the next try counts as the
 * same, but only for as long as its request key, and unless it pays out something else. Otherwise `send` doesn't pay out,
 * or the money could leave twice: `records` shows what became of the first try.
 */
export function usePayoutForm<Form extends object>(
  key: string,
  read: (kept: unknown) => Form,
  records: SubRoute,
) {
  const { form, clear } = useUnsentRecord(key, read, { isPrivate: true })
  const stored = () => unsettled(`payout:${key}`)
  /** Another tab's answer doesn't make the next try on this page a new payout. */
  const own = shallowRef<Try>()

  function findUnanswered(): Try | undefined {
    const known = own.value ?? stored().read()
    return known ? readTry(known) : undefined
  }

  /** The most that can be withdrawn. Undefined while the first try may have taken its amount from `available`. */
  const limitOf = (available?: string) => (findUnanswered() ? undefined : available)

  /**
   * Resolves with undefined if the member is to look at the records first. `payOut` gets the time of the first try, by
   * which the request of a repeat is the same.
   */
  async function send<Reply>(
    payout: object,
    payOut: (firstTry: number) => Promise<Reply>,
  ): Promise<Reply | undefined> {
    const { write } = stored()
    const remember = (known?: Try) => write((own.value = known))
    const sent = fingerprint(JSON.stringify(payout))
    const earlier = findUnanswered()
    const first = earlier ?? { time: Date.now(), payout: sent }
    const isChanged = first.payout !== sent
    if (isChanged || Date.now() - first.time >= REQUEST_KEY_VALID_MS) {
      remember()
      // A changed form is another withdrawal, which may still be wanted.
      if (!isChanged) clear()
      toast(t('payout.unknown'))
      await replace(records)
      return undefined
    }
    remember(first)
    const wasOffline = isOffline()
    try {
      const reply = await payOut(first.time)
      remember()
      clear()
      return reply
    } catch (reason) {
      // Without a network all the time, nothing has left the phone.
      const wasSent = !isCancelled(reason) && !(wasOffline && isOffline())
      if (!wasSent) remember(earlier)
      else if (!isUnanswered(reason)) remember()
      throw reason
    }
  }

  return { form, limitOf, send }
}
