import { ref, watch } from 'vue'
import { parseJson } from '@/kit/data'
import { Cancelled } from '@/kit/failure'
import { records, text } from '@/kit/fields'
import { trackLogin } from '@/kit/login'
import { type ChatMessage, sendChatMessage } from '@/community/api/chat'
import { sendPicture } from '@/community/api/uploads'
import { showFailure } from '@/community/ui/failure'
import { useUnsentText } from '@/community/ui/inputs/unsentText'

/** An own message that the back-end hasn't confirmed. */
export interface Unsent {
  /** Lets the back-end recognise a message that is sent again. */
  key: string
  contentType: string
  /** "" while a picture has yet to be uploaded. */
  content: string
  /** A picture on this device. */
  file?: string
  status: 'sending' | 'failed'
}

const readStored = records({ key: text, contentType: text, content: text })

const newKey = (): string => Date.now().toString(36) + Math.random().toString(36).slice(2)

/** Sends one chat's messages in order. Those that haven't arrived survive a reload and a lapsed session. */
export function useOutbox(to: string, onSent: (message: ChatMessage) => void) {
  const stored = useUnsentText(`outbox:${to}`, { isPrivate: true })
  const unsent = ref<Unsent[]>([])
  let queue = Promise.resolve()

  const serialised = () => {
    const kept = unsent.value.filter(({ content }) => content)
    return kept.length ? JSON.stringify(readStored(kept)) : ''
  }

  async function deliver(message: Unsent, isLoggedIn: () => boolean): Promise<void> {
    // It is gone if it has arrived after all, or if another member has logged in.
    if (!unsent.value.includes(message)) return
    try {
      if (!isLoggedIn()) throw new Cancelled()
      if (message.file) message.content ||= (await sendPicture(message.file)).path
      const sent = await sendChatMessage({ to, ...message })
      if (!isLoggedIn()) return
      onSent(sent)
      forget([message])
    } catch (reason) {
      message.status = 'failed'
      if (unsent.value.includes(message)) showFailure(reason)
    }
  }

  function enqueue(key: string): void {
    const message = unsent.value.find((entry) => entry.key === key)
    if (message?.status !== 'failed') return
    message.status = 'sending'
    const isLoggedIn = trackLogin()
    queue = queue.then(() => deliver(message, isLoggedIn))
  }

  function send(message: Omit<Unsent, 'key' | 'status'>): void {
    const key = newKey()
    unsent.value.push({ ...message, key, status: 'failed' })
    enqueue(key)
  }

  /** Drops messages that have arrived or were discarded. */
  function forget(done: { key: string }[]): void {
    unsent.value = unsent.value.filter(({ key }) => !done.some((message) => message.key === key))
  }

  watch(serialised, (json) => (stored.value = json), { flush: 'sync' })
  // The stored text changes by itself when the member becomes known, or another one logs in.
  watch(
    stored,
    (json) => {
      if (json === serialised()) return
      unsent.value = readStored(parseJson(json)).map((message) => ({ ...message, status: 'failed' }))
    },
    { immediate: true, flush: 'sync' },
  )

  return { unsent, send, resend: enqueue, forget }
}
