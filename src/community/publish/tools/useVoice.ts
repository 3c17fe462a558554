import { onScopeDispose, ref } from 'vue'
import { type Recording, startRecording } from '@/kit/devices/recorder'
import { confirm, loadingHider, showLoading, toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { uploadAudio } from '@/community/api/uploads'
import { Refused } from '@/community/core/http'

export interface VoiceClip {
  audioId: string
  audioUrl: string
  /** In seconds. */
  recordLength: number
}

const MAX_SECONDS = 60

/** Records while a button is held. A clip is reported only once the back-end has stored it. */
export function useVoice(onClip: (clip: VoiceClip) => void) {
  const isRecording = ref(false)
  const seconds = ref(0)
  let release = (): void => {}
  let isGone = false

  async function recordUntil(released: Promise<void>, recording: Recording): Promise<string> {
    isRecording.value = true
    const counter = setInterval(() => {
      if (++seconds.value < MAX_SECONDS) return
      toast(t('editor.voice.limit'))
      release()
    }, 1000)
    await released
    clearInterval(counter)
    isRecording.value = false
    return recording.stop()
  }

  /** Offers to try again after a network failure, because nobody likes to say it all once more. */
  async function store(path: string, recordLength: number): Promise<void> {
    showLoading(t('editor.uploading'), { mask: true })
    try {
      const { file_id, media_url } = await uploadAudio(path).finally(loadingHider())
      onClip({ audioId: file_id, audioUrl: media_url, recordLength })
    } catch (reason) {
      if (reason instanceof Refused) throw reason
      if (isGone) return
      const isWanted = await confirm({ content: t('upload.offline'), confirmText: t('kit.retry') })
      if (isWanted) await store(path, recordLength)
    }
  }

  const voiceBegin = useAction(async () => {
    seconds.value = 0
    // Set up first: the finger may lift before the microphone has started.
    const released = new Promise<void>((resolve) => (release = resolve))
    const path = await recordUntil(released, await startRecording())
    const recordLength = seconds.value
    seconds.value = 0
    if (isGone) return
    if (!recordLength) return toast(t('editor.voice.tooShort'))
    await store(path, recordLength)
  })

  onScopeDispose(() => {
    isGone = true
    release()
  })

  return { isRecording, seconds, voiceBegin, voiceEnd: () => release() }
}
