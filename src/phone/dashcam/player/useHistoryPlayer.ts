/*
 * Starts the native player each time the page shows and stops it when the page hides or unloads. A
 * start waits for the layout, measures the area, checks the source and then calls the plug-in,
 * with every wait tied to the current Scope. A restart or stop cancels that scope, which silences
 * the remaining steps and the old player's callbacks. Failures end in `fail`, which updates the
 * tip and informs the page. Phone recording is tracked alongside, so that stopping can pass on
 * whether one was running.
 */
import { onScopeDispose, reactive, type Ref, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { onHide, onShow, onUnload } from '@/kit/pages'
import { t } from '@/kit/text'
import type { Box } from '@/kit/views/measure'
import {
  listenPhoneRecordEvents,
  nativeGetPhoneRecordState,
  nativeStartHistoryPreview,
  nativeStopHistoryPreview,
  nativeStopPhoneRecord,
  type PreviewOptions,
} from '../bridge/player'
import { playbackSettled } from '../camera/playbackMode'
import { ldvrLog, ldvrWarn } from '../log'
import { probeLocalMediaFile } from '../media/localMedia'
import { Scope } from '../scope'

const LAYOUT_DELAY_MS = 80
const MIN_AREA_PX = 8
const SAVED_DURATION_MS = 2500

export interface PlayerOptions {
  pageAlive: Readonly<Ref<boolean>>
  media: () => Omit<PreviewOptions, keyof Box>
  measureArea: () => Promise<Box | undefined>
  onFirstFrame: () => void
  onFullscreen: (isOn: boolean) => void
  onFailure: () => void
}

/** Runs the plug-in's player over the page's area while the page shows. */
export function useHistoryPlayer({
  pageAlive,
  media,
  measureArea,
  onFirstFrame,
  onFullscreen,
  onFailure,
}: PlayerOptions) {
  const playTip = ref('')
  const previewStarted = ref(false)
  // Last known recording state, refreshed by the plug-in's record events and after a tap on the
  // record control.
  let recording = false
  // Set from the first start until `stop`, even if the start failed; `restart` reads it to decide
  // whether the plug-in must be stopped first.
  let current: Scope | undefined

  function fail(tip: string, notice = ''): void {
    previewStarted.value = false
    playTip.value = tip
    toast(notice)
    onFailure()
  }

  async function start(scope: Scope): Promise<void> {
    await scope.sleep(LAYOUT_DELAY_MS)
    const area = await scope.run(measureArea)
    // Read after the waits, so the start uses what `media` names at this moment.
    const options = media()
    // The shorter side decides: an area of 300 by 6 is refused because 6 is below 8, as is a page
    // that can't be measured.
    if (!area || Math.min(area.width, area.height) < MIN_AREA_PX) return fail(t('dvr.player.noArea'))
    if (!options.url) return fail(t('dvr.player.noAddress'))
    if (options.local) {
      const probe = await scope.run(() => probeLocalMediaFile(options.url))
      ldvrLog('videoPlayer.localProbe', probe)
      // A local file is probed before the player gets it; a recording on the camera waits for
      // `playbackSettled` instead.
      if (!probe.isComplete) return fail(t('dvr.player.missing'), t('dvr.local.missing'))
    } else await scope.run(playbackSettled)

    ldvrLog('videoPlayer.startNative', { ...area, ...options })
    const { code, data, message } = await scope.run(() => startPreview({ ...area, ...options }, scope))
    ldvrLog('videoPlayer.startHistoryPreview', { code, event: data.event, message })
    // A zero code alone is not enough: the reply must also carry the `started` event.
    if (code !== 0 || data.event !== 'started') {
      return fail(message || t('dvr.player.failed'), t('dvr.player.failedUpdate'))
    }
    playTip.value = ''
    previewStarted.value = true
  }

  function startPreview(options: PreviewOptions, scope: Scope) {
    return nativeStartHistoryPreview(options, {
      onState({ code, data: { event }, message }) {
        ldvrLog('videoPlayer.nativeState', { event, code, message, playSrc: options.url })
        // The callbacks outlive the start call, so each checks its own scope; otherwise an event
        // from a replaced player would change the state of the new one.
        if (event === 'firstFrame' && !scope.canceled) onFirstFrame()
      },
      onError({ message }) {
        ldvrWarn('videoPlayer.nativeError', { message })
        if (!scope.canceled) fail(t('dvr.player.failed'), t('dvr.player.failed'))
      },
      onControl: (action) => scope.canceled || void onControl(action),
    })
  }

  async function onControl(action: string): Promise<void> {
    if (action === 'fullscreen' || action === 'exitFullscreen') onFullscreen(action === 'fullscreen')
    if (action === 'scissors') toast(t('dvr.player.captured'))
    if (action === 'record') ({ recording } = await nativeGetPhoneRecordState())
  }

  /** Plays what `media` names now, from its beginning. */
  async function restart(): Promise<void> {
    const wasRunning = current !== undefined
    // Cancelled before the new scope exists, so two overlapping restarts can't both go on: the
    // earlier rejects at its pending wait.
    current?.cancel()
    const scope = (current = new Scope())
    playTip.value = t('dvr.loading')
    previewStarted.value = false
    try {
      if (wasRunning) await scope.run(nativeStopHistoryPreview)
      await start(scope)
    } catch (reason) {
      // A newer restart or `stop` now owns the tip and flags, so a cancelled run leaves them
      // alone.
      if (scope.canceled) return
      ldvrWarn('videoPlayer.startHistoryPreview.error', { message: failureText(reason) })
      fail(t('dvr.player.failed'))
    }
  }

  function stop(): void {
    // Hide and unload may both call this; the second finds no scope and does nothing.
    if (!current) return
    current.cancel()
    current = undefined
    // `recording` must be passed on before it is cleared two lines below.
    void nativeStopPhoneRecord({ save: true, recording })
    void nativeStopHistoryPreview()
    recording = previewStarted.value = false
  }

  const stopListening = listenPhoneRecordEvents(({ event, message, ...state }) => {
    // Events are ignored while the page is not alive, so they neither show notices nor change
    // `recording`.
    if (!pageAlive.value) return
    recording = state.recording
    if (event === 'started') toast(t('dvr.record.started'))
    if (event === 'saved') toast({ text: t('dvr.record.saved'), duration: SAVED_DURATION_MS })
    if (event === 'save_fail' || event === 'empty') toast(message || t('dvr.record.failed'))
    if (event === 'cancelled') toast(t('dvr.record.canceled'))
  })
  onScopeDispose(stopListening)
  onShow(restart)
  onHide(stop)
  onUnload(stop)

  return reactive({ playTip, previewStarted, restart })
}
