import { defineStore } from 'pinia'
import { webStorage } from '@/kit/storage'
import { getIndexMessageInfo } from '@/community/api/unreadMessages'
import { memberRef, useLatestInSession } from './memberState'

/** How many messages the member hasn't read. */
export const useUnread = defineStore('unread', () => {
  const messageCount = memberRef(() => 0)
  const latest = useLatestInSession()

  async function getMessage(): Promise<void> {
    if (!webStorage.get('token')) return
    const isLatest = latest.start()
    const { message_count } = await getIndexMessageInfo()
    if (isLatest()) messageCount.value = message_count
  }

  /** For a count that has just come: one that was asked for before it may be from before the messages were read. */
  function setMessageCount(count: number): void {
    latest.cancel()
    messageCount.value = count
  }

  /** Refreshes in the background: a failure keeps the old count and isn't reported. */
  const refreshMsg = (): Promise<void> => getMessage().catch(() => {})

  return { messageCount, setMessageCount, getMessage, refreshMsg }
})
