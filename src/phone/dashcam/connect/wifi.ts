/*
 * Joins a camera's hotspot and reads the name of the current network. Both prefer the native
 * plugin and fall back to the wifi kit, and both run inside a scope that limits their time. Names
 * pass through normalizeSsid, so callers can compare them directly and take an empty one as
 * unknown.
 */
import { asFlag, asText } from '@/kit/data'
import { openSettings } from '@/kit/devices'
import { wifi } from '@/kit/devices/wifi'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { call, hasMethod } from '../bridge/plugin'
import { ldvrLog, maskSecret } from '../log'
import { createConnectionScope } from '../scope'
import type { DvrTarget } from './qr'

const JOIN_TIMEOUT_MS = 45_000
const READ_TIMEOUT_MS = 1200

export interface JoinResult {
  ok: boolean
  message?: string
}

/** Android reports the name in quotes, and "<unknown ssid>" when it can't tell. */
export function normalizeSsid(reported: unknown): string {
  // The quotes go before the angle brackets: "<unknown ssid>" in quotes becomes <unknown ssid>,
  // then unknown ssid, which the test below turns into an empty name.
  const name = asText(reported)
    .replace(/^"|"$/g, '')
    .replace(/^<+|>+$/g, '')
    .trim()
  return /^unknown(\s*ssid)?$/i.test(name) ? '' : name
}

/** Rejects only on a cancel or when the time is up. */
export function connectSystemWifi(
  { ssid, password }: DvrTarget,
  { timeoutMs = JOIN_TIMEOUT_MS, scope = createConnectionScope() } = {},
): Promise<JoinResult> {
  async function join(): Promise<JoinResult> {
    if (!ssid) return { ok: false, message: 'missing ssid' }
    ldvrLog('connectWifi.start', { ssid, password: maskSecret(password) })
    if (hasMethod('connectWifi')) {
      const result = (await call('connectWifi', { ssid, password })) ?? {}
      // Either flag counts as success.
      return { ok: asFlag(result.success) || asFlag(result.ok), message: asText(result.message) }
    }
    return wifi.join(ssid, password).then(
      () => ({ ok: true }),
      (reason) => ({ ok: false, message: failureText(reason, 'connectWifi fail') }),
    )
  }
  return scope.run(join, timeoutMs)
}

/** "" when the name can't be read in time. Rejects only on a cancel. */
export async function readCurrentSsid({
  timeoutMs = READ_TIMEOUT_MS,
  scope = createConnectionScope(),
} = {}): Promise<string> {
  async function read(): Promise<unknown> {
    // A call that fails or returns nothing leads to the wifi kit, but a reply is used even if its
    // name is blank.
    const result = await call('getCurrentSsid').catch(() => undefined)
    return result ? result.ssid : wifi.currentName()
  }
  const name = await scope.run(read, timeoutMs).catch(() => '')
  // The catch above hides a cancel as well, so it is raised again here.
  scope.check()
  return normalizeSsid(name)
}

export function cancelPendingWifiConnection(): void {
  // Nobody waits for this, and a failure is ignored because it is only a cleanup.
  call('cancelPendingWifiConnection').catch(() => {})
}

export async function openWifiSettings(): Promise<void> {
  ldvrLog('openWifiSettings')
  await openSettings('wifi').catch(() => toast(t('dvr.connect.openWifiSettings')))
}
