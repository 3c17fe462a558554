import { onScopeDispose, type ShallowRef, watch } from 'vue'
import { asRecord, asText } from '@/kit/data'
import type { PhoneMessage } from './distantPhone'
import type { PhoneSide } from '.'

/**
 * A document of another origin that may do what ours may, such as a community under development. Browsers let it and
 * us send messages only. They count from this origin in this frame.
 */
export function usePartner(
  frame: Readonly<ShallowRef<HTMLIFrameElement | null>>,
  partner: () => string | undefined,
  phoneSide: PhoneSide,
): { call: (hook: string, data: unknown[]) => boolean } {
  let isThere = false

  function send(message: PhoneMessage): void {
    const target = partner()
    if (target) frame.value?.contentWindow?.postMessage(message, target)
  }

  function hear({ source, origin, data }: MessageEvent<unknown>): void {
    if (!source || source !== frame.value?.contentWindow || origin !== partner()) return
    const { ask, message } = asRecord(data)
    if (ask === 'post') phoneSide.post(asText(message))
    else if (ask === 'goBack') phoneSide.goBack()
    else if (ask === 'info') {
      isThere = true
      send({ info: phoneSide.info() })
    }
  }

  addEventListener('message', hear)
  onScopeDispose(() => removeEventListener('message', hear))
  watch(frame, () => (isThere = false), { flush: 'sync' })

  return {
    /** False while no such document is there. */
    call(hook, data) {
      if (isThere) send({ hook, data })
      return isThere
    },
  }
}
