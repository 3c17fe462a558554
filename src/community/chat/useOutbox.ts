import { effectScope, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { parseJson } from '@/kit/data'
import { Cancelled } from '@/kit/failure'
import { records, text } from '@/kit/fields'
import { trackLogin } from '@/kit/login'
import { type ChatMessage, sendChatMessage } from '@/community/api/chat'
import { sendPicture } from '@/community/api/uploads'
import { memberRef } from '@/community/store'
import { showFailure } from '@/community/ui/failure'
import { useUnsentText } from '@/community/ui/inputs/unsentText'

declare module '@/kit/bus' {
  interface BusEvents {
    /** An own message has arrived, perhaps after its chat was left. */
    chatMessageSent: [to: string, message: ChatMessage]
  }
}

/** An own message that the back-end hasn't confirmed. */
export interface Unsent {
  to: string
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

/** What is on its way outlasts its page, so that a chat that is opened again doesn't show it as failed. */
const underWay = memberRef<Unsent[]>(() => [])
/** By chat, so that what is written after a chat is opened again doesn't overtake what waits from before. */
const queues = new Map<string, Promise<void>>()

const newKey = (): string => Date.now().toString(36) + Math.random().toString(36).slice(2)

/** Sends one chat's messages in order. Those that haven't arrived survive a reload and a lapsed session. */
export function useOutbox(to: string) {
  const stored = useUnsentText(`outbox:${to}`, { isPrivate: true, isOwn: true })
  const sending = underWay.value.filter((message) => message.to === to)
  const unsent = ref<Unsent[]>([
    ...restore(stored.value).filter(({ key }) => !sending.some((message) => message.key === key)),
    ...sending,
  ])

  function restore(json: string): Unsent[] {
    return readStored(parseJson(json)).map((message) => ({ ...message, to, status: 'failed' }))
  }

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
      const sent = await sendChatMessage(message)
      if (!isLoggedIn()) return
      forget([message])
      bus.emit('chatMessageSent', to, sent)
    } catch (reason) {
      message.status = 'failed'
      if (unsent.value.includes(message)) showFailure(reason)
    }
  }

  function enqueue(key: string): void {
    const message = unsent.value.find((entry) => entry.key === key)
    if (message?.status !== 'failed') return
    message.status = 'sending'
    underWay.value.push(message)
    const isLoggedIn = trackLogin()
    const sent = (queues.get(to) ?? Promise.resolve())
      .then(() => deliver(message, isLoggedIn))
      .then(() => void (underWay.value = underWay.value.filter((other) => other.key !== key)))
    queues.set(to, sent)
  }

  function send(message: Omit<Unsent, 'to' | 'key' | 'status'>): void {
    const key = newKey()
    unsent.value.push({ ...message, to, key, status: 'failed' })
    enqueue(key)
  }

  /** Drops messages that have arrived or were discarded. */
  function forget(done: { key: string }[]): void {
    unsent.value = unsent.value.filter(({ key }) => !done.some((message) => message.key === key))
  }

  // A message may also arrive after its page has ended, and mustn't come back as failed.
  effectScope(true).run(() => watch(serialised, (json) => (stored.value = json), { flush: 'sync' }))
  // The stored text changes by itself when the member becomes known, or another one logs in.
  watch(
    stored,
    (json) => {
      if (json !== serialised()) unsent.value = restore(json)
    },
    { flush: 'sync' },
  )

  return { unsent, send, resend: enqueue, forget }
}
