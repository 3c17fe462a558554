/*
 * Drives the recorder with fake timers and a mocked microphone, and checks when a clip is
 * reported, and how often. Starting takes 300 ms here, which opens the gap in which a button can
 * be released too early.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { confirm } from '@/kit/feedback'
import { startRecording } from '@/kit/devices/recorder'
import { uploadAudio } from '@/community/api/uploads'
import { useVoice } from './useVoice'

vi.mock('@/kit/feedback')
vi.mock('@/kit/devices/recorder')
vi.mock('@/community/api/uploads')

const stop = vi.fn(async () => 'voice.wav')
const onClip = vi.fn()
/**
 * `useVoice` registers a clean-up with `onScopeDispose`, so it is given a scope as a component
 * would provide.
 */
const start = () => effectScope().run(() => useVoice(onClip))

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  vi.mocked(startRecording).mockImplementation(
    () => new Promise((resolve) => setTimeout(resolve, 300, { stop })),
  )
  vi.mocked(uploadAudio).mockResolvedValue({ file_id: '9', media_url: 'clip.wav' })
})
afterEach(() => void vi.useRealTimers())

it('releases the microphone when the finger lifted before it started', async () => {
  const voice = start()
  void voice?.voiceBegin()
  // Comes while the microphone is still starting. Once it has started, it is stopped at once with
  // 0 seconds counted, too short for a clip.
  voice?.voiceEnd()
  await vi.advanceTimersByTimeAsync(300)
  expect(stop).toHaveBeenCalledOnce()
  expect(onClip).not.toHaveBeenCalled()
})

it('ends a recording after a minute', async () => {
  void start()?.voiceBegin()
  // The recording begins at 0.3 s and its 60th tick comes at 60.3 s, so 90 s is ample. Nobody
  // calls `voiceEnd`; the limit does the releasing.
  await vi.advanceTimersByTimeAsync(90_000)
  expect(onClip).toHaveBeenCalledExactlyOnceWith({ audioId: '9', audioUrl: 'clip.wav', recordLength: 60 })
})

it.each([
  ['uploads a clip again that the network lost', true, 1],
  ['reports no clip that was given up', false, 0],
])('%s', async (_, isWanted, clips) => {
  // Fails once only, and with something other than `Refused`, so it counts as a network failure. A
  // second attempt meets the successful mock from `beforeEach`.
  vi.mocked(uploadAudio).mockRejectedValueOnce({ code: -1, message: '网络繁忙' })
  vi.mocked(confirm).mockResolvedValue(isWanted)
  void start()?.voiceBegin()
  await vi.advanceTimersByTimeAsync(90_000)
  expect(onClip).toHaveBeenCalledTimes(clips)
})
