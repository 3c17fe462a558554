/*
 * Switches a native player between an area of the page and the whole screen. `setFullscreen`
 * starts one timed sequence of steps in a fresh Scope; leaving the page, a failure or
 * `dropFullscreen` cancels that scope and puts the page's state and orientation back at once.
 * `isFullscreen` also decides whether a resize may move the player, so the sequences flip it at a
 * chosen moment.
 */
import { type Ref, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { closeOnBack, onHide, onResize, onUnload } from '@/kit/pages'
import { lockOrientation, setFullScreen, systemInfo } from '@/kit/system'
import type { Box } from '@/kit/views/measure'
import {
  nativeSetHistoryPreviewFullscreen,
  nativeSetHistoryPreviewVisible,
  nativeUpdateHistoryPreviewLayout,
} from '../bridge/player'
import { ldvrLog, ldvrWarn, stopwatch } from '../log'
import { Scope } from '../scope'

/** The system takes its time to turn the screen and to hide or show its bars, and tells nobody when it is done. */
const ENTER_MS = { turn: 250, repeat: 700 }
const EXIT_MS = { turn: 280, layout: 130, bars: 60, repeat: 400 }

type LogStep = (step: string) => void

/** Moves the plug-in's player into and out of full screen, and keeps it over its area otherwise. */
export function useFullscreen(
  measureArea: () => Promise<Box | undefined>,
  pageAlive: Readonly<Ref<boolean>>,
) {
  const isFullscreen = ref(false)
  // True from the start of a change until its main steps are done; toggles are skipped meanwhile.
  // The repeated last call comes after it is cleared.
  let fsBusy = false
  let change: Scope | undefined

  function logScreen(tag: string, data?: object): void {
    const { windowWidth, windowHeight, statusBarHeight } = systemInfo()
    const page = { isFullscreen: isFullscreen.value, fsBusy, pageAlive: pageAlive.value }
    ldvrLog(`videoPlayer.${tag}`, { ...data, ...page, windowWidth, windowHeight, statusBarHeight })
  }

  function lockLandscape(): void {
    lockOrientation('landscape')
    logScreen('lockLandscape')
  }

  function lockPortrait(): void {
    lockOrientation('portrait-primary')
    logScreen('lockPortrait')
  }

  function setOsFullscreen(isOn: boolean): void {
    setFullScreen(isOn)
    logScreen('setOsFullscreen', { isOn })
  }

  async function followArea(): Promise<void> {
    const area = await measureArea()
    // Measuring is asynchronous, so full screen is checked afterwards; a late result must not
    // shrink the player back into its area.
    if (area && !isFullscreen.value) await nativeUpdateHistoryPreviewLayout(area)
  }

  async function enterFullscreen(scope: Scope, logStep: LogStep): Promise<void> {
    // Set before the turn, so that the resizes it causes don't lay the player out over the page
    // area.
    isFullscreen.value = true
    setOsFullscreen(true)
    lockLandscape()
    await scope.sleep(ENTER_MS.turn)
    logStep('turned')
    await scope.run(() => nativeSetHistoryPreviewFullscreen(true))
    fsBusy = false
    logStep('done')
    await scope.sleep(ENTER_MS.repeat)
    await nativeSetHistoryPreviewFullscreen(true)
  }

  /** The player stays in full screen until the phone has turned back. */
  async function exitFullscreen(scope: Scope, logStep: LogStep): Promise<void> {
    lockPortrait()
    await scope.sleep(EXIT_MS.turn)
    logStep('turned')
    // From here the page can lay itself out normally; `followArea` would do nothing while this is
    // still true.
    isFullscreen.value = false
    await scope.sleep(EXIT_MS.layout)
    await scope.run(followArea)
    logStep('laidOut')
    await scope.run(() => nativeSetHistoryPreviewFullscreen(false))
    await scope.sleep(EXIT_MS.bars)
    setOsFullscreen(false)
    fsBusy = false
    logStep('done')
    await scope.sleep(EXIT_MS.repeat)
    await followArea()
  }

  function setFullscreen(isOn: boolean): void {
    const tag = `videoPlayer.${isOn ? 'enterFs' : 'exitFs'}`
    const elapsedMs = stopwatch()
    const logStep: LogStep = (step) => ldvrLog(`${tag}.${step}`, { elapsedMs: elapsedMs() })
    if (fsBusy || isOn === isFullscreen.value) return logStep('skip')

    logStep('start')
    // A toggle during the closing wait of the previous change is accepted, so that change's repeat
    // must be cancelled or it would undo the new state.
    change?.cancel()
    const scope = (change = new Scope())
    fsBusy = true
    void nativeSetHistoryPreviewVisible(true)
    const steps = isOn ? enterFullscreen : exitFullscreen
    steps(scope, logStep).catch((reason) => {
      // Whoever cancelled the scope has already set the state, so an abandoned sequence must not
      // reset it.
      if (scope.canceled) return
      ldvrWarn(`${tag}.error`, { message: failureText(reason), elapsedMs: elapsedMs() })
      reset()
    })
  }

  /** Without a player there is no button to leave full screen, and no picture to turn. */
  function dropFullscreen(): void {
    if (!isFullscreen.value) return
    reset()
    void nativeSetHistoryPreviewFullscreen(false)
  }

  // Restores the page's side only; `dropFullscreen` tells the plug-in separately. Clearing
  // `fsBusy` matters because a cancelled sequence never reaches the step that does so.
  function reset(): void {
    change?.cancel()
    isFullscreen.value = fsBusy = false
    lockPortrait()
    setOsFullscreen(false)
  }

  closeOnBack(
    () => isFullscreen.value,
    () => setFullscreen(false),
  )
  onResize(followArea)
  onHide(reset)
  onUnload(reset)

  return { isFullscreen, setFullscreen, dropFullscreen }
}
