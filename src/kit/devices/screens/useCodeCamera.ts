import { onScopeDispose, type Ref, ref, watch } from 'vue'
import { delay } from '@/kit/delay'
import type { CodeKind } from '../scanner'

const FRAME_INTERVAL_MS = 120

/** Shows the back camera in `video` and watches it for a code. The decoder loads only once a camera has opened. */
export function useCodeCamera(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  kinds: CodeKind[],
  onCode: (code: string) => void,
) {
  const status = ref<'opening' | 'live' | 'missing'>('opening')
  let hasEnded = false
  let stream: MediaStream | undefined

  const release = () => stream?.getTracks().forEach((track) => track.stop())

  async function scan(element: HTMLVideoElement): Promise<void> {
    // A VIN's bars are too fine for the default resolution.
    stream = await navigator.mediaDevices.getUserMedia({
      video: { facingMode: 'environment', width: { ideal: 1920 } },
    })
    if (hasEnded) return
    element.srcObject = stream
    const [{ createCodeDetector }] = await Promise.all([import('./codeDetector'), element.play()])
    const detect = createCodeDetector(kinds)
    status.value = 'live'
    while (!hasEnded) {
      const code = await detect(element)
      if (code && !hasEnded) return onCode(code)
      await delay(FRAME_INTERVAL_MS)
    }
  }

  watch(video, (element) => {
    if (!element) return
    scan(element)
      .catch(() => (status.value = 'missing'))
      .finally(release)
  })
  onScopeDispose(() => {
    hasEnded = true
    release()
  })

  return status
}
