import { computed, onScopeDispose, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { alert, hideLoading, showLoading } from '@/kit/feedback'
import { back, onBackRequest, onShow, onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { relaunch, replace } from '@/phone/core/routes'
import { onDvrHeartbeat, useSessionHeartbeat } from '../camera/heartbeat'
import { enterPlaybackList, exitPlaybackList } from '../camera/playbackMode'
import { ldvr2Log, ldvr2Warn, ldvrLog } from '../log'
import { CONNECT, useDvrStore } from '../store'
import { usePageAlive } from '../usePageAlive'

const CONNECT_PAGE = '/pages/dvr/index'

/** Holds the camera in playback mode while the page is open, and takes it out however the page is left. */
export function usePlaybackVisit(onEntered: () => Promise<void>) {
  const dvr = useDvrStore()
  const pageAlive = usePageAlive()
  const isExitSent = ref(false)
  let isInPlayer = false
  let hasLeft = false
  useSessionHeartbeat('deviceFiles')

  const enterPlaybackAndLoad = useAction(async () => {
    await enterPlaybackList(dvr.serverUrl, { reason: 'deviceFiles.enterPlaybackAndLoad' })
    if (!isExitSent.value) await onEntered()
  })

  async function exit(reason: string): Promise<void> {
    if (isExitSent.value) return
    isExitSent.value = true
    await exitPlaybackList(dvr.serverUrl, { reason: `deviceFiles.${reason}`, force: true })
  }

  /** Waits for the camera; a second back leaves at once. */
  async function goBackToIndex(): Promise<void> {
    showLoading()
    await exit('goBackToIndex')
    if (hasLeft) return
    hideLoading()
    hasLeft = true
    ldvr2Log('deviceFiles.leaveToIndex')
    await relaunch(CONNECT_PAGE).catch((reason) => {
      ldvr2Warn('deviceFiles.leaveToIndex.reLaunch.fail', { message: failureText(reason) })
      hasLeft = isExitSent.value = false
      return back().catch(() => ldvr2Warn('deviceFiles.leaveToIndex.navigateBack.fail'))
    })
  }

  async function onWifiDisconnected(): Promise<void> {
    if (!pageAlive.value || isExitSent.value) return
    ldvrLog('deviceFiles.wifiDisconnected')
    dvr.connectStatus = CONNECT.DISCONNECTED
    void exit('wifiDisconnected')
    await alert(t('dvr.device.wifiLost'), { title: t('dvr.notice') })
    if (!hasLeft) await back().catch(() => replace(CONNECT_PAGE))
  }

  onScopeDispose(onDvrHeartbeat('disconnected', () => void onWifiDisconnected()))
  onShow(() => {
    isExitSent.value = false
    if (!isInPlayer) void enterPlaybackAndLoad()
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
    /** The return from the player takes the list up as it is. */
    leaveForPlayer: () => void (isInPlayer = true),
  }
}
