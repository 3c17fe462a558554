import { asNumber, asRecord, asText, parseJson } from '@/kit/data'
import { t } from '@/kit/text'
import { host } from '@/kit/webview'
import { type BridgeUniMessage, exposeHook, postToPhone } from '@/kit/webview/bridge'

type CallIn<Message> = Message extends BridgeUniMessage ? Pick<Message, 'method' | 'options'> : never

/** One of the phone's functions with its options. */
export type PhoneCall = CallIn<BridgeUniMessage>

interface Waiting {
  resolve(result: unknown): void
  reject(reason: unknown): void
}

const REPLY_TIMEOUT_MS = 10_000

/** Pending calls by id. The phone sends the id back with the result. */
const waiting = new Map<number, Waiting>()
let calls = 0

/** Runs one of the phone's functions; rejects outside the phone app and when no reply comes in time. */
export function callPhone(call: PhoneCall): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const id = calls++
    if (!host.isPhone()) return reject(failure())
    waiting.set(id, { resolve, reject })
    setTimeout(() => waiting.delete(id) && reject(failure()), REPLY_TIMEOUT_MS)
    postToPhone({ ...call, id, action: 'uni' })
  })
}

/** Registers the phone's callbacks. Results come as JSON, a refusal has none, and "complete" follows either. */
export function receiveAnswers(): void {
  const hear = (settle: (call: Waiting, result: unknown) => void) => (id: unknown, result: unknown) => {
    const call = waiting.get(asNumber(id, -1))
    waiting.delete(asNumber(id, -1))
    if (call) settle(call, parseJson(asText(result)))
  }
  const fail = hear((call, error) => call.reject(failure(error)))
  exposeHook(
    'onAppUniSuccess',
    hear((call, result) => call.resolve(result)),
  )
  exposeHook('onAppUniFail', fail)
  exposeHook('onAppUniComplete', fail)
}

const failure = (error?: unknown) => ({ code: 0, message: t('failure.phone'), ...asRecord(error) })
