import { permissionCheck } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { t } from '@/kit/text'
import { failedPing, type FwPingResult } from '../bridge/network'
import { ldvrWarn } from '../log'
import { createConnectionScope, type Scope } from '../scope'
import { FIRMWARE_WAIT_MS, type OnPhase, waitFwReady, type WaitOptions } from './firmware'
import type { DvrTarget } from './qr'
import {
  cancelPendingWifiConnection,
  connectSystemWifi,
  type JoinResult,
  normalizeSsid,
  readCurrentSsid,
} from './wifi'

const BUDGET_MS = 15_000
const JOIN_LIMIT_MS = 6000
const ROUTE_WAIT_MS = 2500
/** The part of the budget that is kept for the firmware wait. */
const FIRMWARE_RESERVE_MS = 4000
const NAME_POLL_MS = 350
const READ_LIMIT_MS = { first: 1000, join: 800, route: 500 }

export const DVR_WRONG_WIFI = 'DVR_WRONG_WIFI'

export interface EstablishOptions extends WaitOptions {
  /** Off, it only verifies the network that the phone is on. */
  joinWifi?: boolean
  /** How long a wrong network may take to become the right one. */
  routeWaitMs?: number
}

/** The Android flow: the system joins, and a failed join counts only if the phone is on another network. */
export async function connectOnAndroid(
  target: DvrTarget,
  scope: Scope,
  onPhase: OnPhase,
): Promise<FwPingResult> {
  const { ssid, serverUrl } = target
  if (ssid) {
    // Android tells a network's name only to an app that may locate the phone.
    await scope.run(() => permissionCheck('location'))
    onPhase(t('dvr.phase.join'))
    const { ok } = await connectSystemWifi(target, { scope })
    const name = ok ? '' : await readCurrentSsid({ scope })
    if (name && name !== ssid) return failedPing(t('dvr.connect.joinInSettings', { ssid }), DVR_WRONG_WIFI)
  }
  onPhase(t('dvr.phase.verify'))
  return waitFwReady(serverUrl, { scope })
}

/** The iOS flow: joins, checks the network's name and waits for the firmware. Rejects only on a cancel. */
export async function establishDvrConnection(
  target: DvrTarget,
  options: EstablishOptions = {},
): Promise<FwPingResult> {
  const { joinWifi = true, timeoutMs = BUDGET_MS, routeWaitMs = ROUTE_WAIT_MS, onPhase } = options
  const { scope = createConnectionScope() } = options
  const deadline = Date.now() + timeoutMs
  const atMost = (limitMs: number): number => Math.max(1, Math.min(limitMs, deadline - Date.now()))
  const readName = (limitMs: number) => readCurrentSsid({ timeoutMs: atMost(limitMs), scope })

  const wanted = normalizeSsid(target.ssid)
  let observed = await readName(READ_LIMIT_MS.first)
  let join: JoinResult | undefined
  if (joinWifi && wanted && observed !== wanted) {
    onPhase?.(t('dvr.phase.join'))
    join = await joinOrNotice(target, atMost(JOIN_LIMIT_MS), scope)
    observed = (await readName(READ_LIMIT_MS.join)) || (join.ok ? '' : observed)
  }

  const isElsewhere = (): boolean => wanted !== '' && observed !== '' && observed !== wanted
  const routeDeadline = Math.min(deadline - FIRMWARE_RESERVE_MS, Date.now() + routeWaitMs)
  while (isElsewhere() && Date.now() < routeDeadline) {
    await scope.sleep(Math.min(NAME_POLL_MS, routeDeadline - Date.now()))
    observed = (await readName(READ_LIMIT_MS.route)) || observed
  }
  if (isElsewhere()) return failedPing(t('dvr.connect.wrongWifi', { ssid: wanted }), DVR_WRONG_WIFI)
  if (join?.ok === false) ldvrWarn('connectWifi.verifyAfterApply', { message: join.message })

  onPhase?.(t('dvr.phase.verify'))
  return waitFwReady(target.serverUrl, { ...options, timeoutMs: atMost(FIRMWARE_WAIT_MS), scope })
}

/** iOS may be on the hotspot long before it reports the join, so the network's name is watched as well. */
async function joinOrNotice(target: DvrTarget, timeoutMs: number, outer: Scope): Promise<JoinResult> {
  const scope = createConnectionScope()

  async function watchName(): Promise<JoinResult> {
    do await scope.sleep(NAME_POLL_MS)
    while ((await readCurrentSsid({ timeoutMs: READ_LIMIT_MS.join, scope })) !== normalizeSsid(target.ssid))
    return { ok: true }
  }

  const join = () =>
    connectSystemWifi(target, { timeoutMs, scope }).catch((reason) => ({
      ok: false,
      message: failureText(reason),
    }))

  try {
    return await outer.run(() => Promise.race([join(), watchName()]))
  } finally {
    scope.cancel()
    cancelPendingWifiConnection()
  }
}
