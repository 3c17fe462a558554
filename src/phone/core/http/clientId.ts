import { push } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { systemInfo } from '@/kit/system'
import { addBtLog, saveClientId } from '../api'
import { savedUser, sessionToken } from './session'

let clientId = ''
const lastReports = { response: '', failure: '' }

/** The push service's id of this installation; "" while none is known. */
export function getClientId(): string {
  return clientId
}

/** Gets the id from the push service and registers it with the back-end. */
export async function initClientId(): Promise<void> {
  try {
    clientId = await push.clientId()
    if (!clientId) console.warn('initClientId: the push service gave no id')
    else if (sessionToken()) saveClientId(clientId).catch(() => {})
    report('response', JSON.stringify({ clientid: clientId }))
  } catch (reason) {
    console.error('initClientId', reason)
    report('failure', failureText(reason))
  }
}

/** Logs to the back-end only when the text has changed. */
function report(kind: keyof typeof lastReports, text: string): void {
  if (text === lastReports[kind]) return
  lastReports[kind] = text
  const owner = savedUser()?.telephone || systemInfo().deviceId
  addBtLog({ ...systemInfo(), btName: `unipush:${owner}` }, text).catch(() => {})
}
