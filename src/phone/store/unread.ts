/*
 * Keeps three unread counts that work alike, each made by `counter` around its own request. A
 * refresh asks the back-end and passes the number to `set`, which callers can also use directly.
 * The counters share no state, so a late answer to one doesn't affect the others.
 */
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { UserUtil } from '@/phone/core/http'
import { getUnreadAlarmCount, getUnreadFeedbackCount, getUnreadMessageCount } from './api'
import { useLatestForRider } from './requests'

/** How many alarms, messages and replies to feedback the rider hasn't read. */
export const useUnreadStore = defineStore('unread', () => {
  const alarms = counter(getUnreadAlarmCount)
  const messages = counter(getUnreadMessageCount)
  const feedback = counter(getUnreadFeedbackCount)

  // Cancels no running request. Its answer is kept out once the login has changed, because
  // useLatestForRider compares the rider's id.
  function reset(): void {
    for (const { set } of [alarms, messages, feedback]) set(0)
  }

  return {
    messageNum: alarms.count,
    messageCenterUnread: messages.count,
    feedbackUnread: feedback.count,
    setMessageNum: alarms.set,
    setMessageCenterUnread: messages.set,
    setFeedbackUnread: feedback.set,
    getCurrCarAlarmMsg: alarms.refresh,
    getMessageCenterMsg: messages.refresh,
    getFeedbackMsg: feedback.refresh,
    reset,
  }
})

function counter(getCount: () => Promise<number | undefined>) {
  const count = shallowRef(0)
  const latest = useLatestForRider()

  function set(next: number): void {
    count.value = next
  }

  /** A response without a number leaves the count as it is. */
  async function refresh(): Promise<void> {
    if (!UserUtil.isLogin()) return
    const isLatest = latest.start()
    const next = await getCount()
    // Compared with undefined because 0 is a real count, which has to clear an earlier one.
    if (next !== undefined && isLatest()) set(next)
  }

  return { count, set, refresh }
}
