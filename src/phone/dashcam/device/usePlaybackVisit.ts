import { computed, onScopeDispose, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { alert, hideLoading, showLoading } from '@/kit/feedback'
import { back, onBackRequest, onShow, onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { relaunch, replace } from '@/phone/core/routes'
import { onDvrHeartbeat, useSessionHeartbeat } from '../camera/heartbeat'
import { enterPlaybackList, exitPlaybackList } from '../camera/playbackMode'
import { ldvr2Log, ldvr2Warn, ldvrLog, stopwatch } from '../log'
import { CONNECT, useDvrStore } from '../store'
import { usePageAlive } from '../usePageAlive'

const CONNECT_PAGE = '/pages/dvr/index'

/**
 * Holds the camera in playback mode while the page is open, and takes it out however the page is left.
 * `listState` is for the log.
 */
export function usePlaybackVisit(onEntered: () => Promise<void>, listState: () => object) {
  const dvr = useDvrStore()
  const pageAlive = usePageAlive()
  const isExitSent = ref(false)
  let isInPlayer = false
  let hasLeft = false
  useSessionHeartbeat('deviceFiles')

  const enterPlaybackAndLoad = useAction(async () => {
    const elapsedMs = stopwatch()
    ldvrLog('deviceFiles.enter.start', listState())
    await enterPlaybackList(dvr.serverUrl, { reason: 'deviceFiles.enterPlaybackAndLoad' })
    if (!isExitSent.value) await onEntered()
    ldvrLog('deviceFiles.enter.done', { ...listState(), elapsedMs: elapsedMs() })
  })

  async function exit(reason: string): Promise<void> {
    if (isExitSent.value) return
    isExitSent.value = true
    await exitPlaybackList(dvr.serverUrl, { reason: `deviceFiles.${reason}`, force: true })
  }

  /** Waits for the camera; a second back leaves at once. */
  async function goBackToIndex(): Promise<void> {
    if (isExitSent.value) ldvr2Log('deviceFiles.goBackToIndex.retry', { leaveStarted: hasLeft })
    showLoading()
    await exit('goBackToIndex')
    await leaveToDvrIndex('goBackToIndex')
  }

  async function leaveToDvrIndex(reason: string): Promise<void> {
    const tag = 'deviceFiles.leaveToIndex'
    if (hasLeft)
      return ldvr2Log(`${tag}.skip`, { reason, why: pageAlive.value ? 'already-started' : 'already-done' })
    hideLoading()
    hasLeft = true
    ldvr2Log(tag, { reason, method: 'reLaunch' })
    try {
      await relaunch(CONNECT_PAGE)
      ldvr2Log(`${tag}.reLaunch.ok`, { reason })
    } catch (failure) {
      ldvr2Warn(`${tag}.reLaunch.fail`, { reason, message: failureText(failure) })
      hasLeft = isExitSent.value = false
      await back().catch(() => ldvr2Warn(`${tag}.navigateBack.fail`, { reason }))
    }
  }

  /** One at a time: the notice sends the rider to the system's settings, and may still be open on the way back. */
  const onWifiDisconnected = useAction(async () => {
    if (!pageAlive.value || isExitSent.value) return
    ldvrLog('deviceFiles.wifiDisconnected')
    dvr.connectStatus = CONNECT.DISCONNECTED
    void exit('wifiDisconnected')
    await alert(t('dvr.device.wifiLost'), { title: t('dvr.notice') })
    // A push that was tapped meanwhile has opened a page over this one.
    return () => hasLeft || back().catch(() => replace(CONNECT_PAGE))
  })

  const stopListening = onDvrHeartbeat('disconnected', () => void onWifiDisconnected())
  ldvr2Log('deviceFiles.heartbeat.bind')
  onScopeDispose(() => {
    stopListening()
    ldvr2Log('deviceFiles.heartbeat.unbind')
  })
  onShow(() => {
    // Closing the notice leaves the page, so the camera needn't stop recording for it again.
    if (onWifiDisconnected.isBusy) return
    isExitSent.value = false
    if (enterPlaybackAndLoad.isBusy)
      ldvrLog('deviceFiles.enter.skip', { reason: 'enterBusy', ...listState() })
    else if (!isInPlayer) void enterPlaybackAndLoad()
    isInPlayer = false
  })
  onBackRequest((by) => {
    if (by === 'person') void goBackToIndex()
    return by !== 'person'
  })
  onUnload(() => {
    if (isExitSent.value) hideLoading()
    hasLeft = true
    void exit('onUnload')
  })

  return {
    /** The page shows and the camera is still in playback mode. */
    isActive: computed(() => pageAlive.value && !isExitSent.value),
    /** Until this ends the rows may be stale: the card may have been formatted meanwhile. */
    isEntering: computed(() => enterPlaybackAndLoad.isBusy),
    /** The return from the player takes the list up as it is. */
    leaveForPlayer: () => void (isInPlayer = true),
  }
}
