import { onScopeDispose, type ShallowRef, watch } from 'vue'
import { asRecord, asText } from '@/kit/data'
import type { PhoneMessage } from './distantPhone'
import type { PhoneSide } from '.'

/**
 * The bridge to a trusted document of another origin, such as a community on a development server, by `postMessage`.
 * Only messages from that origin and this frame are accepted.
 */
export function usePartner(
  frame: Readonly<ShallowRef<HTMLIFrameElement | null>>,
  partner: () => string | undefined,
  phoneSide: PhoneSide,
): { call: (hook: string, data: unknown[]) => boolean } {
  let isConnected = false

  function send(message: PhoneMessage): void {
    const target = partner()
    if (target) frame.value?.contentWindow?.postMessage(message, target)
  }

  function onMessage({ source, origin, data }: MessageEvent<unknown>): void {
    if (!source || source !== frame.value?.contentWindow || origin !== partner()) return
    const { ask, message } = asRecord(data)
    if (ask === 'post') phoneSide.post(asText(message))
    else if (ask === 'goBack') void phoneSide.goBack().then((isLeaving) => send({ isLeaving }))
    else if (ask === 'info') {
      isConnected = true
      send({ info: phoneSide.info() })
    }
  }

  addEventListener('message', onMessage)
  onScopeDispose(() => removeEventListener('message', onMessage))
  watch(frame, () => (isConnected = false), { flush: 'sync' })

  return {
    /** Returns false until such a document has connected. */
    call(hook, data) {
      if (isConnected) send({ hook, data })
      return isConnected
    },
  }
}
