/*
 * Runs one QR scan at a time and turns its outcome into a pending connection, an error or a return
 * to the previous page. Page events and retries go through `scheduleStartScan`, which starts a
 * scan only if the page is active, none is under way and nothing has been handled. iOS reports
 * through events, while Android waits for one result from a full-screen scanner; both meet in
 * `onScanResult`. `stopScan` cancels the shared Scope, so late answers are dropped, and clears the
 * way for the next scan.
 */
import { reactive } from 'vue'
import { permissionCheck, permissions, scanCode } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { back, onHide, onReady, onShow, onUnload, usePageTimer, useUntilVisible } from '@/kit/pages'
import { t } from '@/kit/text'
import { replace } from '@/phone/core/routes'
import {
  CAMERA_PERMISSION_DENIED,
  nativeOpenScan,
  nativeStartQrScan,
  nativeStopQrScan,
  type ScanEvent,
} from '../bridge/scanner'
import { parseDvrQr } from '../connect/qr'
import { ldvrLog } from '../log'
import { isIosDvr } from '../platform'
import { Scope } from '../scope'
import { CONNECT, useDvrStore } from '../store'
import { usePageAlive } from '../usePageAlive'

const START_DELAY_MS = { first: 280, shownAgain: 120 }
const FOREIGN_CODE_NOTICE_MS = 1200

const SCANNER_REVISION = 'scankit-fullscreen-1'

const HINTS: Record<string, string> = {
  authorizing: 'dvr.scan.authorizing',
  starting: 'dvr.scan.starting',
  paused: 'dvr.scan.resuming',
}

/** Reads the camera's code with the plug-in's scanner, or with the kit's where that is missing or fails. */
export function useScanner() {
  const dvr = useDvrStore()
  const pageActive = usePageAlive()
  const { after } = usePageTimer()
  const untilVisible = useUntilVisible()
  const state = reactive({
    /** The scanner of iOS shows its picture over the page. */
    scanning: false,
    /** A full-screen scanner covers the app. */
    nativeFullscreen: false,
    scanHint: t('dvr.scan.opening'),
    scanError: '',
    cameraPermissionDenied: false,
  })

  /** The scan that is starting or running. */
  let scan: Scope | undefined
  /** Tells the scans apart in the log. */
  let generation = 0
  // Set once by `leave` and never cleared, so the page is left once and no further scan starts.
  let handled = false
  /** A full-screen scanner would cover the notice about a foreign code. */
  let noticeUntil = 0
  let clearStartTimer = (): void => {}

  function scheduleStartScan(delayMs = 0): void {
    clearStartTimer()
    if (!pageActive.value || handled || scan) return
    // The later of the two limits wins: coming back 500 ms after a foreign code gives max(120,
    // 700), so 700 ms. With no notice pending the difference is negative and `delayMs` counts.
    clearStartTimer = after(Math.max(delayMs, noticeUntil - Date.now()), () => void startScan())
  }

  async function startScan(): Promise<void> {
    const scope = (scan = new Scope())
    ldvrLog('scanner start', { generation: ++generation, revision: SCANNER_REVISION })
    Object.assign(state, { scanError: '', cameraPermissionDenied: false, scanHint: t('dvr.scan.opening') })
    try {
      // Returns as soon as the scanner is asked to start; later failures arrive as events, so only
      // an error thrown by the call itself leads to the fallback below.
      if (isIosDvr()) startIosEmbeddedScan(scope)
      else await startAndroidFullscreenScan(scope)
    } catch (reason) {
      if (scope.canceled) return
      ldvrLog('scanner fallback', { message: failureText(reason) })
      state.scanHint = t('dvr.scan.opening')
      // If the kit's scanner fails as well, the page is left, unless the scan was cancelled
      // meanwhile.
      await scanFullscreen(scope, () => scanCode({ kinds: ['qr'] })).catch(() => scope.canceled || leave())
    }
  }

  async function startAndroidFullscreenScan(scope: Scope): Promise<void> {
    const { data } = await scope.run(() => permissionCheck('camera'))
    // Passing the denied code makes `retryScan` open the app's permission settings instead of
    // scanning again.
    if (data !== 1) return showScanError(t('dvr.scan.needsCamera'), CAMERA_PERMISSION_DENIED)
    ldvrLog('scanner openScan LfDvrScanActivity')
    await scanFullscreen(scope, nativeOpenScan)
  }

  async function scanFullscreen(scope: Scope, read: () => Promise<string | undefined>): Promise<void> {
    // Must be set before the scanner opens: it hides the page, and `onHide` would otherwise stop
    // the scan it belongs to.
    state.nativeFullscreen = true
    const text = await scope.run(read)
    // Undefined closes the page, whereas an empty text keeps it open with an error.
    if (text === undefined) leave()
    else if (text) onScanResult(text)
    else showScanError(t('dvr.scan.nothingRead'))
  }

  function startIosEmbeddedScan(scope: Scope): void {
    state.scanHint = t('dvr.scan.starting')
    nativeStartQrScan((event) => scope.canceled || onScannerEvent(event))
  }

  function onScannerEvent({ event, code, result, message }: ScanEvent): void {
    ldvrLog('scanner event', { event, code })
    const hint = HINTS[event]
    if (hint) Object.assign(state, { scanning: false, scanHint: t(hint) })
    else if (event === 'started') Object.assign(state, { scanning: true, scanHint: '' })
    else if (event === 'result') onScanResult(result)
    else if (event === 'cancel') leave('native-cancel')
    else if (event === 'error') showScanError(message || t('dvr.scan.failed'), code)
    else if (event === 'stopped') showScanError(t('dvr.scan.stopped'))
  }

  function onScanResult(text: string): void {
    const target = parseDvrQr(text)
    if (target?.serverUrl) {
      // Stored before leaving, so the target and the connecting status are in place when another
      // page shows.
      dvr.pendingConnection = target
      dvr.connectStatus = CONNECT.CONNECTING
      return leave()
    }
    // Has to come before the rescheduling, which does nothing while `scan` is still set.
    stopScan()
    toast(t('dvr.scan.foreignCode'))
    noticeUntil = Date.now() + FOREIGN_CODE_NOTICE_MS
    scheduleStartScan()
  }

  function stopScan(reason = 'page-stop'): void {
    ldvrLog('scanner stop', { reason, generation })
    clearStartTimer()
    // Cancelled before the native stop, so that an event caused by stopping, such as `stopped`,
    // isn't shown as an error.
    scan?.cancel()
    if (scan && isIosDvr()) nativeStopQrScan(reason)
    scan = undefined
    Object.assign(state, { scanning: false, nativeFullscreen: false, scanHint: '' })
  }

  function showScanError(message: string, code = ''): void {
    stopScan()
    Object.assign(state, { scanError: message, cameraPermissionDenied: code === CAMERA_PERMISSION_DENIED })
  }

  function leave(reason?: string): void {
    // A scan result, a native cancel and the back button can all arrive here; only the first one
    // navigates.
    if (handled) return
    handled = true
    stopScan(reason)
    // A tapped push may have opened a page over this one, below the scanner.
    void untilVisible().then(() => back().catch(() => replace('/pages/dvr/index')))
  }

  function retryScan(): void {
    if (state.cameraPermissionDenied) permissions.gotoAppPermissionSetting()
    else scheduleStartScan()
  }

  onShow(() => {
    // Zero until the first scan has started, so the first showing of the page isn't logged as a
    // resume.
    if (generation && !state.nativeFullscreen)
      ldvrLog('scanner app resume', { hasNative: scan !== undefined, scanning: state.scanning })
    scheduleStartScan(START_DELAY_MS.shownAgain)
  })
  // Showing and readiness may both schedule a start; each call clears the timer before it, so one
  // scan results.
  onReady(() => scheduleStartScan(START_DELAY_MS.first))
  // A full-screen scanner itself hides the page.
  onHide(() => state.nativeFullscreen || stopScan('page-hide'))
  onUnload(() => stopScan('page-unload'))

  return { state, retryScan, goBack: () => leave() }
}
