/*
 * Runs the connect page's attempts and writes their outcome to the store. An attempt goes through
 * connectTarget, which ends in succeed or in fail, and fail may start the next attempt or send the
 * rider to the settings. Separately, refreshStatus checks the known camera when the page shows.
 * Each run has its own scope, and abandon cancels both, so code that resumes after an await must
 * look at its scope before it touches shared state. The page hooks decide when to start, suspend
 * or retry.
 */
import { reactive, type Ref, ref } from 'vue'
import { permissions } from '@/kit/devices'
import { onHide, onShow, onUnload, usePageTimer } from '@/kit/pages'
import { t } from '@/kit/text'
import type { FwPingResult } from '../bridge/network'
import { PING_TIMEOUT_MS, pingCamera } from '../camera/api'
import { startDvrHeartbeat } from '../camera/heartbeat'
import { ldvr2Log, ldvr2Warn } from '../log'
import { isIosDvr } from '../platform'
import { createConnectionScope, type Scope } from '../scope'
import { CONNECT, useDvrStore } from '../store'
import { connectOnAndroid, DVR_WRONG_WIFI, establishDvrConnection } from './establish'
import { askForRemedy } from './failureDialog'
import { MAX_PERMISSION_WAIT_MS, pingOfError } from './firmware'
import type { DvrTarget } from './qr'
import { cancelPendingWifiConnection, openWifiSettings } from './wifi'

const FIRST_CHECK_DELAY_MS = 400
const IOS_ATTEMPT = { routeWaitMs: 6000, permissionWaitMs: MAX_PERMISSION_WAIT_MS }
/**
 * With no route wait, a network known to be the wrong one fails the check at once instead of being
 * polled.
 */
const IOS_CHECK = { joinWifi: false, timeoutMs: 5500, routeWaitMs: 0 }

/** The connect page's attempts to reach a camera, and its check that the known one still responds. */
export function useConnection(pageAlive: Readonly<Ref<boolean>>) {
  const dvr = useDvrStore()
  const { after } = usePageTimer()
  const connecting = ref(false)
  const connectTip = ref('')

  /** Outlives its attempt, so that the failure dialog can tell whether it is still the current one. */
  let attemptScope: Scope | undefined
  // Also the lock of refreshStatus: while it is set, no second check starts.
  let statusScope: Scope | undefined
  let lastTarget: DvrTarget | undefined
  /** The attempt was cut short by the background, or the rider left for the settings. */
  let retryOnShow: 'suspended' | 'settings' | undefined

  // It clears retryOnShow too, so a caller that wants a retry must set that afterwards.
  function abandon(): void {
    attemptScope?.cancel()
    statusScope?.cancel()
    statusScope = retryOnShow = undefined
    connecting.value = false
  }

  /** Supersedes a running attempt. `joinWifi` only counts on iOS. */
  async function connectTarget(
    { ssid, password, serverUrl }: DvrTarget,
    { joinWifi = true } = {},
  ): Promise<void> {
    // Returns before abandon, so a target without a server leaves a running attempt alone.
    if (!serverUrl) return
    abandon()
    // Copies just these three fields, which keeps the raw text of a scanned code out of the store.
    const target = (lastTarget = { ssid, password, serverUrl })
    const scope = (attemptScope = createConnectionScope())
    // A superseded attempt may still report progress, and that must not overwrite the tip of the
    // newer one.
    const onPhase = (text: string) => scope.canceled || (connectTip.value = text)

    connecting.value = true
    onPhase(t(isIosDvr() ? (joinWifi ? 'dvr.phase.join' : 'dvr.phase.verify') : 'dvr.phase.connect'))
    dvr.pendingConnection = undefined
    dvr.setSession(target)
    dvr.connectStatus = CONNECT.CONNECTING

    const attempt = isIosDvr()
      ? establishDvrConnection(target, { ...IOS_ATTEMPT, joinWifi, scope, onPhase })
      : connectOnAndroid(target, scope, onPhase)
    const result = await attempt.catch(pingOfError)
    // Whoever canceled the scope has already set the state, and a newer attempt may own it by now.
    if (scope.canceled) return
    connecting.value = false
    // The heartbeat waits longer for a response, so it may have reached a slow camera meanwhile.
    const isReached = dvr.isConnected && result.errorCode !== DVR_WRONG_WIFI
    // A network with the wrong name is reported as a failure even if the store says that the
    // camera is connected.
    if (result.ok) succeed(target, result)
    else if (!isReached) await fail(target, result, scope)
  }

  function succeed(target: DvrTarget, { fwVersion, resolvedServerUrl }: FwPingResult): void {
    dvr.setSession({
      ...target,
      serverUrl: resolvedServerUrl || target.serverUrl,
      wifiName: target.ssid,
      fwVersion,
    })
    dvr.connectStatus = CONNECT.CONNECTED
    startDvrHeartbeat()
    ldvr2Log(`index.${isIosDvr() ? 'connectIos' : 'connect'}.ok.startHeartbeat`, { fwVersion })
  }

  async function fail(target: DvrTarget, failure: FwPingResult, scope: Scope): Promise<void> {
    dvr.connectStatus = CONNECT.FAILED
    ldvr2Warn('index.connect.fail', { errorCode: failure.errorCode, message: failure.message })
    const remedy = await askForRemedy(failure, target.ssid)
    // The dialog can stay open for long. On iOS its answer no longer matters once the page is gone
    // or the camera is connected.
    const isMoot = isIosDvr() && (!pageAlive.value || dvr.isConnected)
    if (!remedy || scope.canceled || isMoot) return
    if (remedy === 'verifyAgain') return connectTarget(target, { joinWifi: false })

    // Set before leaving, so that the next onShow verifies the target again without joining.
    retryOnShow = 'settings'
    if (remedy === 'appSettings') permissions.gotoAppPermissionSetting()
    else await openWifiSettings()
  }

  function cancelConnection(): void {
    // Comes first, so that the attempt sees its canceled scope and can't replace the status set
    // below.
    abandon()
    cancelPendingWifiConnection()
    dvr.connectStatus = CONNECT.DISCONNECTED
  }

  async function refreshStatus(): Promise<void> {
    if (statusScope || connecting.value || !pageAlive.value) return
    if (!dvr.serverUrl) {
      // Without a server there is nothing to ping, so a connected status can't be upheld.
      if (dvr.connectStatus === CONNECT.CONNECTED) dvr.connectStatus = CONNECT.DISCONNECTED
      return
    }
    const scope = (statusScope = createConnectionScope())
    const check = isIosDvr()
      ? establishDvrConnection(dvr, { ...IOS_CHECK, scope })
      : pingCamera(dvr.serverUrl, PING_TIMEOUT_MS, scope)
    const result = await check.catch(pingOfError)
    // A canceled check leaves statusScope alone, because abandon has cleared it and a newer check
    // may hold it.
    if (scope.canceled) return
    statusScope = undefined
    if (pageAlive.value) takeStatus(result)
  }

  // Keeps the stored version, name and address where the response brings none. A failed check
  // doesn't touch the status of an attempt that is still connecting.
  function takeStatus({ ok, fwVersion, resolvedServerUrl }: FwPingResult): void {
    if (ok) {
      dvr.connectStatus = CONNECT.CONNECTED
      dvr.setSession({
        fwVersion: fwVersion || dvr.fwVersion,
        wifiName: dvr.wifiName || dvr.ssid,
        serverUrl: resolvedServerUrl || dvr.serverUrl,
      })
    } else if (dvr.connectStatus !== CONNECT.CONNECTING) dvr.connectStatus = CONNECT.DISCONNECTED
  }

  onShow(() => {
    // connectTarget sets connecting before its first await, so the refreshStatus calls below
    // return early while the attempt runs.
    if (dvr.pendingConnection && !connecting.value) void connectTarget(dvr.pendingConnection)
    else if (retryOnShow && lastTarget) void connectTarget(lastTarget, { joinWifi: false })
    if (isIosDvr()) void refreshStatus()
    after(FIRST_CHECK_DELAY_MS, () => void refreshStatus())
  })

  // iOS freezes an app in the background, so the attempt ends here and is verified on return.
  onHide(() => {
    ldvr2Log('index.onHide.keepHeartbeat')
    if (!isIosDvr() || !connecting.value) return
    ldvr2Log('index.onHide.suspendConnecting')
    abandon()
    // Must follow abandon, which resets it.
    retryOnShow = 'suspended'
  })

  onUnload(() => {
    // Must precede abandon, which clears both values. Otherwise the store would go on saying that
    // it is connecting after the page is gone.
    if (connecting.value || retryOnShow === 'suspended') dvr.connectStatus = CONNECT.DISCONNECTED
    abandon()
    cancelPendingWifiConnection()
    dvr.pendingConnection = undefined
  })

  return reactive({ connecting, connectTip, cancelConnection })
}
