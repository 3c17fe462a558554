/*
 * Pings a camera until it answers or the time is up, with one loop for Android and one for iOS.
 * waitFwReady fills in the defaults, picks the loop and turns what it throws into a failed ping,
 * so callers handle a single result type. Both loops log each ping and let pause decide whether
 * another fits before the deadline. Android binds the camera's network first, while iOS can move
 * its deadline as long as the permission prompt is pending.
 */
import { failureText } from '@/kit/failure'
import { t } from '@/kit/text'
import { bindDvrWifiNetwork, failedPing, type FwPingResult, logNetworkDiagnostics } from '../bridge/network'
import { PING_TIMEOUT_MS, pingCamera } from '../camera/api'
import { ldvrLog } from '../log'
import { isIosDvr } from '../platform'
import { BridgeTimeout, createConnectionScope, DVR_BRIDGE_TIMEOUT, type Scope } from '../scope'

export const FIRMWARE_WAIT_MS = 8000
const PING_INTERVAL_MS = 800
const IOS_PING_TIMEOUT_MS = 3000
const IOS_ATTEMPT_LIMIT_MS = 4500
export const MAX_PERMISSION_WAIT_MS = 20_000

export const NO_LOCAL_NETWORK = -7001

/** Receives the progress line that the connect page shows. */
export type OnPhase = (text: string) => void

export interface WaitOptions {
  timeoutMs?: number
  scope?: Scope
  /** iOS: how long the wait may last while the local-network prompt is open. */
  permissionWaitMs?: number
  onPhase?: OnPhase
}

export const isPermissionPending = ({ permissionPending, localNetworkAccess }: FwPingResult): boolean =>
  permissionPending === true || localNetworkAccess === 'waiting'

/**
 * Only a bridge timeout gets an error code here; other failures carry just their text.
 */
export function pingOfError(reason: unknown): FwPingResult {
  return failedPing(failureText(reason), reason instanceof BridgeTimeout ? DVR_BRIDGE_TIMEOUT : undefined)
}

/** Pings until the camera responds or the time is up. Rejects only on a cancel. */
export async function waitFwReady(serverUrl: string, options: WaitOptions = {}): Promise<FwPingResult> {
  const { timeoutMs = FIRMWARE_WAIT_MS, scope = createConnectionScope() } = options
  ldvrLog('waitFwReady.start', { serverUrl, timeoutMs, intervalMs: PING_INTERVAL_MS })
  const wait = isIosDvr() ? waitOnIos : waitOnAndroid
  const result = await wait(serverUrl, { ...options, timeoutMs, scope }).catch(pingOfError)
  // The catch above also swallows a cancel, so it has to be raised again here or the caller would
  // take it for a failed ping.
  scope.check()
  return result.ok || result.message ? result : { ...result, message: t('dvr.connect.noResponse') }
}

type Wait = WaitOptions & { timeoutMs: number; scope: Scope }

function logPing({ ok, code, errorCode, fwVersion }: FwPingResult, attempt: number, deadline: number): void {
  ldvrLog('waitFwReady.ping', { attempt, ok, code, errorCode, fwVersion, remainingMs: deadline - Date.now() })
}

/** Pauses before the next ping. False when there is no time for another. */
async function pause(deadline: number, scope: Scope): Promise<boolean> {
  // With 2000 ms left it sleeps 800 and allows another ping; with 300 left it sleeps those 300,
  // which uses up the time.
  const remainingMs = deadline - Date.now()
  if (remainingMs > 0) await scope.sleep(Math.min(PING_INTERVAL_MS, remainingMs))
  return Date.now() < deadline
}

async function waitOnAndroid(serverUrl: string, { timeoutMs, scope }: Wait): Promise<FwPingResult> {
  const deadline = Date.now() + timeoutMs
  // The deadline is already running, so a slow bind takes time from the pings. At least one ping
  // still follows a bind that succeeds.
  await scope.run(() => bindDvrWifiNetwork().then(logNetworkDiagnostics), timeoutMs)
  const ping = () => pingCamera(serverUrl, Math.min(PING_INTERVAL_MS, PING_TIMEOUT_MS), scope)
  for (let attempt = 1; ; attempt++) {
    // A ping that throws becomes a failed result, so that one lost attempt doesn't end the loop.
    const result = await scope.run(ping).catch(pingOfError)
    logPing(result, attempt, deadline)
    const isRefused = result.errorCode === NO_LOCAL_NETWORK || result.message.includes('本地网络权限未开启')
    if (result.ok || isRefused || !(await pause(deadline, scope))) return result
  }
}

async function waitOnIos(serverUrl: string, options: Wait): Promise<FwPingResult> {
  const { timeoutMs, scope, permissionWaitMs = 0, onPhase } = options
  const startedAt = Date.now()
  let deadline = startedAt + timeoutMs
  let wasPending = false
  const ping = () => pingCamera(serverUrl, IOS_PING_TIMEOUT_MS, scope)
  for (let attempt = 1; ; attempt++) {
    // Nothing catches a rejection here, unlike on Android: it ends the whole wait through the
    // catch in waitFwReady.
    const result = await scope.run(ping, Math.min(deadline - Date.now(), IOS_ATTEMPT_LIMIT_MS))
    logPing(result, attempt, deadline)
    // A response without a firmware version doesn't count yet, so the loop goes on pinging.
    if (result.errorCode === DVR_BRIDGE_TIMEOUT || (result.ok && result.fwVersion.trim())) return result

    if (isPermissionPending(result) && permissionWaitMs > 0) {
      // Counted from the start, so repeated pending results don't push it further: a limit of 8 s
      // becomes 20 s at most. The maximum keeps a short permission wait from cutting the normal
      // one.
      deadline = Math.max(deadline, startedAt + Math.min(permissionWaitMs, MAX_PERMISSION_WAIT_MS))
      wasPending = true
      onPhase?.(t('dvr.phase.permission'))
    } else if (wasPending) onPhase?.(t('dvr.phase.verify'))

    if (await pause(deadline, scope)) continue
    // Time ran out. A camera that responded but gave no version is reported as a failure.
    return result.ok ? { ...result, ok: false, message: t('dvr.connect.noFirmware') } : result
  }
}
