import { asRecord } from '@/kit/data'
import { Cancelled, failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { addLoginLog } from '../api'
import { getClientId } from './clientId'
import type { ApiEnvelope } from './reply'
import { request, type RequestOptions } from './request'

let abandon = (): void => {}

/** For a login page that closes: the answer would log in who has turned back, and lead them away. */
export const abandonLogin = (): void => abandon()

/**
 * Resolves once the session is saved. Rejects with the envelope when the back-end knows no such rider yet: its
 * `data` ("openId") starts a sign-up. Any other failure is shown here and reaches the caller as `Cancelled`.
 */
export async function appLogin(
  url: string,
  data: object,
  method: RequestOptions['method'] = 'POST',
): Promise<ApiEnvelope> {
  let isAbandoned = false
  const envelope = await request({
    url,
    method,
    data: { clientId: getClientId(), ...data },
    // A code is good for one login. A password is good for more, and leaves no trace in storage.
    once: 'password' in data ? undefined : data,
    loadingText: t('app.appTip87'),
    requestTaskCallback(task) {
      abandon = () => {
        isAbandoned = true
        task.abort()
      }
    },
  }).catch((reason: unknown) => {
    if (!isAbandoned) toast({ text: failureText(reason), duration: 2000 })
    throw new Cancelled('', { cause: reason })
  })
  const { user, token } = asRecord(envelope.data)
  if (envelope.code !== 200 || !user || !token) throw envelope
  void addLoginLog()
  return envelope
}
