/*
 * Streams a polished version of a text into `reply`, piece by piece. A new message, `stop` or the
 * end of the scope aborts the request before it. A partial reply that was stopped still counts as
 * usable.
 */
import { computed, onScopeDispose, ref } from 'vue'
import { failureText } from '@/kit/failure'
import type { Task } from '@/kit/network'
import { t } from '@/kit/text'
import { polish } from './api'

export function usePolishing() {
  const reply = ref('')
  const failure = ref<string>()
  const isSending = ref(false)
  let lastQuery = ''
  let running: Task<number> | undefined

  function stop(): void {
    running?.abort()
    running = undefined
    isSending.value = false
  }

  async function sendMessage(query: string): Promise<void> {
    stop()
    reply.value = ''
    failure.value = undefined
    lastQuery = query.trim()
    if (!lastQuery) return

    isSending.value = true
    let task: typeof running
    try {
      task = running = polish(lastQuery, (piece) => (reply.value += piece))
      const status = await task
      if (status < 200 || status > 299) throw new Error(`HTTP error! status: ${status}`)
    } catch (reason) {
      // After `stop` or a newer message, `task` is no longer `running`, so an aborted request ends
      // silently. If `polish` throws before it returns a task, both are undefined and the failure
      // is still shown.
      if (task === running) failure.value = t('editor.ai.failed', { reason: failureText(reason) })
    }
    if (task === running) isSending.value = false
  }

  onScopeDispose(stop)

  return {
    reply,
    failure,
    isSending,
    isUsable: computed(() => reply.value !== '' && !isSending.value && !failure.value),
    sendMessage,
    regenerate: () => sendMessage(lastQuery || t('editor.ai.example')),
    stop,
  }
}
