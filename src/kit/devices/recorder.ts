/*
 * Records sound and delivers it as a temporary WAV file. Starting asks for the permission, opens
 * the microphone or falls back to a generated tone, and returns a handle. Both sources hand over
 * samples at the same rate when they are stopped, so the conversion to WAV doesn't depend on where
 * they came from.
 */
import { toTemporaryPath } from '@/kit/files'
import { silence } from '@/kit/media/soleSound'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { failure } from './callDevice'
import { permissions, refusal } from './permissions'
import { SAMPLES_PER_SECOND, toWav } from './wav'

export interface Recording {
  /** Releases the microphone, and resolves with the path of a WAV file. */
  stop(): Promise<string>
}

const HUM_HZ = 220

/** Resolves once it records. Without a microphone, the simulated phone records a soft hum. */
export async function startRecording(): Promise<Recording> {
  if (!(await permissions.request('microphone'))) throw refusal('microphone')
  const microphone = await openMicrophone()
  if (!microphone && !WITH_STAND_INS) throw failure(2, t('device.noMicrophone'))
  // Comes after the checks that can throw, so a recording that can't start never gets here.
  silence()
  const stop = microphone ? listenTo(microphone) : hum()
  return { stop: async () => toTemporaryPath(toWav(await stop()), 'voice.wav') }
}

async function openMicrophone(): Promise<MediaStream | undefined> {
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: true })
  } catch (reason) {
    // Only a refusal is thrown. After other errors, such as a missing device, the caller decides
    // between the hum and a failure.
    if (reason instanceof DOMException && reason.name === 'NotAllowedError') throw refusal('microphone')
    return undefined
  }
}

function listenTo(microphone: MediaStream): () => Promise<Float32Array> {
  const recorder = new MediaRecorder(microphone)
  // Started without an interval, the recorder delivers its data in one piece after it is stopped,
  // so a single event is enough.
  const recorded = new Promise<Blob>((resolve) => (recorder.ondataavailable = ({ data }) => resolve(data)))
  recorder.start()
  return async () => {
    recorder.stop()
    // The tracks end before the data is awaited, so decoding doesn't keep the microphone open.
    for (const track of microphone.getTracks()) track.stop()
    const bytes = await (await recorded).arrayBuffer()
    // A recording of a few milliseconds has no sound that could be decoded.
    const sound = await new OfflineAudioContext(1, 1, SAMPLES_PER_SECOND)
      .decodeAudioData(bytes)
      .catch(() => undefined)
    // Decoding has already resampled the sound to the context's rate. Only the first channel is
    // kept, and sound that can't be decoded gives an empty recording.
    return sound?.getChannelData(0) ?? new Float32Array()
  }
}

function hum(): () => Promise<Float32Array> {
  const startedAt = Date.now()
  return async () => {
    // The tone is computed only now, as long as the time that has passed: 1500 ms give 1.5 ×
    // SAMPLES_PER_SECOND samples.
    const length = Math.round(((Date.now() - startedAt) / 1000) * SAMPLES_PER_SECOND)
    return Float32Array.from(
      { length },
      (_, index) => Math.sin((2 * Math.PI * HUM_HZ * index) / SAMPLES_PER_SECOND) / 10,
    )
  }
}
