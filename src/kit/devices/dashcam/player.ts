/*
 * Plays one history video in a layer above the page and reports to the caller through a callback
 * that it may use many times. Starting a preview builds a reactive state, mounts the player with
 * it and keeps both in `player`, through which the later calls move, hide or close the layer. The
 * video element joins them at the first frame; until then a snapshot or a new recording is
 * refused.
 */
import { shallowReactive } from 'vue'
import { asFlag } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { flag, number, record, text } from '@/kit/fields'
import { encodeFrame } from '@/kit/media/pictures'
import { t } from '@/kit/text'
import { failure } from '../callDevice'
import type { NativeMethod } from '../nativeModules'
import HistoryPlayer, { type PlayerAction, type PlayerState } from './HistoryPlayer.vue'
import { mountLayer } from './layer'
import { FAILURE, method, SUCCESS } from './method'
import { isRecording, startRecording, stopRecording } from './recorder'
import { saveBytesToAlbum } from './thumbnails'

const readArea = record({ left: number, top: number, width: number, height: number })
const readMedia = record({ url: text, cameraLabel: text, local: flag, durationMs: number })

let player: { state: PlayerState; remove: () => void; video?: HTMLVideoElement } | undefined

/**
 * Harmless when nothing plays. The recording is ended with saving on but not awaited:
 * `stopRecording` halts the canvas timer and the recorder before its first await, so that is done
 * by the time the layer goes.
 */
function stop(): void {
  void stopRecording(true)
  player?.remove()
  player = undefined
}

/**
 * Writes just the given keys into the state that the mounted player shares, so a new area leaves
 * `visible` and `fullscreen` as they are.
 */
function change(state: Partial<PlayerState>): void {
  if (!player) throw failure(2, t('dashcam.notPlaying'))
  Object.assign(player.state, state)
}

function shownVideo(): HTMLVideoElement {
  if (!player?.video) throw failure(2, t('dashcam.notPlaying'))
  return player.video
}

const toggleRecording = async (): Promise<string> =>
  isRecording.value ? stopRecording(true) : startRecording(shownVideo())

const startHistoryPreview: NativeMethod = (options, done) => {
  stop()
  const state = shallowReactive({
    ...readMedia(options),
    ...readArea(options),
    visible: true,
    fullscreen: false,
  })

  async function onControl(action: PlayerAction): Promise<void> {
    try {
      if (action === 'scissors')
        await saveBytesToAlbum(await encodeFrame(shownVideo()), `frame_${Date.now()}`)
      // The event below goes out after the action has finished. A failed action ends in a toast,
      // and the caller gets no control event for it.
      if (action === 'record') await toggleRecording()
      done({ ...SUCCESS, data: { event: 'control', action } })
    } catch (reason) {
      toast(failureText(reason))
    }
  }

  function onFirstFrame(video: HTMLVideoElement): void {
    if (player) player.video = video
    done({ ...SUCCESS, data: { event: 'firstFrame' } })
  }

  function onFailed(): void {
    stop()
    done({ ...FAILURE, data: { event: 'error' } })
  }

  player = { state, remove: mountLayer(HistoryPlayer, { state, onControl, onFirstFrame, onFailed }) }
  done({ ...SUCCESS, data: { event: 'started' } })
}

/**
 * In `togglePhoneRecord` the event is awaited before `recording` is read, so the answer carries
 * the state after the switch: "started" comes with true, "saved" with false.
 */
export const playerMethods = {
  startHistoryPreview,
  stopHistoryPreview: method(stop),
  setHistoryPreviewVisible: method(({ visible }) => change({ visible: asFlag(visible) })),
  setHistoryPreviewFullscreen: method(({ fullscreen }) => change({ fullscreen: asFlag(fullscreen) })),
  updateHistoryPreviewLayout: method((area) => change(readArea(area))),
  togglePhoneRecord: method(async () => ({
    data: { event: await toggleRecording(), recording: isRecording.value },
  })),
  stopPhoneRecord: method(async ({ save }) => ({ message: await stopRecording(asFlag(save)) })),
  getPhoneRecordState: method(() => ({ data: { recording: isRecording.value } })),
}
