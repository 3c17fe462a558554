import { ref } from 'vue'
import { closeOnBack, onHide, onResize, onUnload } from '@/kit/pages'
import { lockOrientation, setFullScreen } from '@/kit/system'
import type { Box } from '@/kit/views/measure'
import {
  nativeSetHistoryPreviewFullscreen,
  nativeSetHistoryPreviewVisible,
  nativeUpdateHistoryPreviewLayout,
} from '../bridge/player'
import { ldvrLog } from '../log'
import { Scope } from '../scope'

/** The system takes its time to turn the screen and to hide or show its bars, and tells nobody when it is done. */
const ENTER_MS = { turn: 250, repeat: 700 }
const EXIT_MS = { turn: 280, layout: 130, bars: 60, repeat: 400 }

/** Moves the plug-in's player into and out of full screen, and keeps it over its area otherwise. */
export function useFullscreen(measureArea: () => Promise<Box | undefined>) {
  const isFullscreen = ref(false)
  let fsBusy = false
  let change: Scope | undefined

  async function followArea(): Promise<void> {
    const area = await measureArea()
    if (area && !isFullscreen.value) await nativeUpdateHistoryPreviewLayout(area)
  }

  async function enterFullscreen(scope: Scope): Promise<void> {
    isFullscreen.value = true
    lockOrientation('landscape')
    await scope.sleep(ENTER_MS.turn)
    await scope.run(() => nativeSetHistoryPreviewFullscreen(true))
    fsBusy = false
    await scope.sleep(ENTER_MS.repeat)
    await nativeSetHistoryPreviewFullscreen(true)
  }

  /** The player stays in full screen until the phone has turned back. */
  async function exitFullscreen(scope: Scope): Promise<void> {
    lockOrientation('portrait-primary')
    await scope.sleep(EXIT_MS.turn)
    isFullscreen.value = false
    await scope.sleep(EXIT_MS.layout)
    await scope.run(followArea)
    await scope.run(() => nativeSetHistoryPreviewFullscreen(false))
    await scope.sleep(EXIT_MS.bars)
    setFullScreen(false)
    fsBusy = false
    await scope.sleep(EXIT_MS.repeat)
    await followArea()
  }

  function setFullscreen(isOn: boolean): void {
    if (fsBusy || isOn === isFullscreen.value) return
    ldvrLog(`videoPlayer.${isOn ? 'enterFs' : 'exitFs'}.start`)
    change?.cancel()
    const scope = (change = new Scope())
    fsBusy = true
    void nativeSetHistoryPreviewVisible(true)
    if (isOn) setFullScreen(true)
    const steps = isOn ? enterFullscreen : exitFullscreen
    steps(scope).catch(() => scope.canceled || reset())
  }

  function reset(): void {
    change?.cancel()
    isFullscreen.value = fsBusy = false
    lockOrientation('portrait-primary')
    setFullScreen(false)
  }

  closeOnBack(
    () => isFullscreen.value,
    () => setFullscreen(false),
  )
  onResize(followArea)
  onHide(reset)
  onUnload(reset)

  return { isFullscreen, setFullscreen }
}
