/*
 * Simulates the dash cam's Wi-Fi and HTTP calls. `method` turns what each one returns or throws
 * into its final callback. Pings, requests and downloads check the hotspot route before any
 * traffic, while `joining` links a pending connection to the call that cancels it.
 */
import { asNumber, asRecord, asText, isRecord } from '@/kit/data'
import { delay } from '@/kit/delay'
import { files } from '@/kit/files'
import { download, request } from '@/kit/network'
import { t } from '@/kit/text'
import { callDevice, failure } from '../callDevice'
import { simulation } from '../simulation'
import { reachesHotspot, wifi } from '../wifi'
import { FAILURE, method } from './method'

const SLOW_PING_MS = 2000
const NO_LOCAL_NETWORK = -7001

/**
 * Belongs to the latest join only; a new join aborts the one before it.
 */
let joining: AbortController | undefined

function checkRoute(): void {
  if (!reachesHotspot()) throw failure(2, t('dashcam.unreachable'))
}

/** Binding leaves the browser's traffic as it is, so the back-end stays in reach. */
export const networkMethods = {
  bindActiveWifi: method(() =>
    callDevice('wifiBinding', () => ({ success: simulation.wifi.network !== 'none' })),
  ),

  connectWifi: method(({ ssid, password }) => {
    joining?.abort()
    joining = new AbortController()
    return wifi.join(asText(ssid), asText(password), joining.signal)
  }),

  cancelPendingWifiConnection: method(() => joining?.abort()),

  getCurrentSsid: method(() => {
    const name = wifi.currentName()
    if (simulation.os === 'ios') return { ssid: name }
    // Android puts the name in quotes and has a placeholder for none, so callers must handle both
    // forms.
    return { ssid: name ? `"${name}"` : '<unknown ssid>' }
  }),

  getNetworkDiagnostics: method(() => ({ ssid: wifi.currentName(), hasRoute: reachesHotspot() })),

  pingFwVersion: method(async ({ serverUrl, timeoutMs }) => {
    const { dashcamPing } = simulation
    if (dashcamPing === 'pending')
      return { ...FAILURE, permissionPending: true, localNetworkAccess: 'waiting' }
    if (dashcamPing === 'blocked') {
      const message = t('dashcam.noLocalNetwork')
      return { ...FAILURE, errorCode: NO_LOCAL_NETWORK, localNetworkAccess: 'blocked', message }
    }
    checkRoute()

    const limitMs = asNumber(timeoutMs)
    // With a 5000 ms limit, `slow` waits 2000 and leaves 3000 for the request; with 1500 the lag
    // equals the limit and the ping fails. `dead` always uses up the limit.
    const lagMs = Math.min({ '': 0, slow: SLOW_PING_MS, dead: Infinity }[dashcamPing], limitMs)
    await delay(lagMs)
    if (lagMs === limitMs) throw failure(2, t('dashcam.unreachable'))

    const reply = await request({ url: `${asText(serverUrl)}/api/firmware`, timeout: limitMs - lagMs })
    // A reply without a code counts as -1, hence as a failure.
    const { code = -1, code_text, data } = asRecord(reply.data)
    return code === 0 ? { fwVersion: asRecord(data).version } : { ...FAILURE, code, message: code_text }
  }),

  httpRequest: method(async ({ url, method: verb, body, timeoutMs }) => {
    checkRoute()
    const { data } = await request({
      url: asText(url),
      method: verb === 'POST' ? 'POST' : 'GET',
      data: body ?? undefined,
      timeout: asNumber(timeoutMs),
    })
    // Only a record goes under `body`; other data, such as plain text, is handed over as `raw`.
    return isRecord(data) ? { body: data } : { raw: data }
  }),

  downloadFile: method(async ({ url, fileName, timeoutMs, outDir, maxBytes }) => {
    checkRoute()
    const { status, path } = await download({ url: asText(url), timeout: asNumber(timeoutMs) })
    try {
      // A download can complete with an error status, so its file must not be kept as if it were
      // the recording.
      if (status !== 200) throw failure(status, `HTTP ${status}`)
      const { size } = await files.read(path)
      if (size > asNumber(maxBytes, Infinity)) throw failure(2, 'too large')
      return { path: files.absolutePath(await files.keep(path, asText(outDir) + asText(fileName))) }
    } finally {
      // Runs after success, a bad status or an oversized file alike, so no temporary download
      // stays behind.
      await files.remove(path)
    }
  }),
}
