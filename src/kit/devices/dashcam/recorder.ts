import { ref } from 'vue'
import { failureText } from '@/kit/failure'
import { dashcamEvents } from './method'
import { saveBytesToAlbum } from './thumbnails'

const FRAMES_PER_SECOND = 24

export const isRecording = ref(false)

let finish: (() => Promise<Blob>) | undefined

function announce(event: string, message = ''): string {
  dashcamEvents.emit('onLtDvrPhoneRecord', { recording: isRecording.value, event, message })
  return event
}

/** Records what the video shows. It goes through a canvas, since Safari can't capture a video's stream. */
export function startRecording(video: HTMLVideoElement): string {
  const canvas = Object.assign(document.createElement('canvas'), {
    width: video.videoWidth,
    height: video.videoHeight,
  })
  const context = canvas.getContext('2d')
  const recorder = new MediaRecorder(canvas.captureStream())
  const recorded = new Promise<Blob>((resolve) => (recorder.ondataavailable = ({ data }) => resolve(data)))
  recorder.start()
  const timer = setInterval(() => context?.drawImage(video, 0, 0), 1000 / FRAMES_PER_SECOND)

  finish = () => {
    clearInterval(timer)
    recorder.stop()
    return recorded
  }
  isRecording.value = true
  return announce('started')
}

/** Resolves with the name of the event that it raised; "" when nothing was being recorded. */
export async function stopRecording(save: boolean): Promise<string> {
  const recorded = finish?.()
  if (!recorded) return ''
  finish = undefined
  isRecording.value = false
  const bytes = await recorded
  if (!save) return announce('cancelled')
  if (!bytes.size) return announce('empty')
  return saveBytesToAlbum(bytes, `record_${Date.now()}`).then(
    () => announce('saved'),
    (reason) => announce('save_fail', failureText(reason)),
  )
}
