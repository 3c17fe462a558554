/*
 * Builds three independent unread counts from one helper, which pairs a ref with a question to the
 * back-end. A refresh asks the question and writes the number it finds, provided the question is
 * still wanted when the reply arrives. The setters write into the same refs, so a page can change
 * a count without asking.
 */
import { shallowRef } from 'vue'
import { asNumber, asRecord } from '@/kit/data'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, UserUtil } from '@/phone/core/http'
import { createQuestions } from './answers'

/** What the rider hasn't read yet: alarms, messages, replies to feedback. */
export function unreadCounters() {
  const alarms = counter(() => ask('POST', BaseUrl.queryUnreadAlarmState))
  const messages = counter(() => ask('POST', BaseUrl.getMsgUnreadState, { msgMainType: 'SYSTEM_NOTICE' }))
  const feedback = counter(
    () => ask('GET', BaseUrl.feedbackUnReadCount),
    (data) => asRecord(data).count,
  )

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
    resetCounters(): void {
      for (const { set } of [alarms, messages, feedback]) set(0)
    },
  }
}

function counter(question: () => Promise<ApiEnvelope>, read = (data: unknown): unknown => data) {
  const count = shallowRef(0)
  const nextQuestion = createQuestions()

  function set(next: number): void {
    count.value = next
  }

  /** An answer without a number leaves the counter as it is. */
  async function refresh(): Promise<ApiEnvelope | undefined> {
    if (!UserUtil.isLogin()) return undefined
    // Taken before the wait, so that a slow reply can be told from that of a later question.
    const isWanted = nextQuestion()
    const reply = await question()
    // The present count is the fallback: at 9, a reply of null leaves 9, while '4' gives 4.
    if (isWanted()) set(asNumber(read(reply.data), count.value))
    return reply
  }

  return { count, set, refresh }
}
