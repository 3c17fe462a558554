/*
 * Keeps riders' feedback as conversations and answers the requests to file, extend, list and read
 * it. Filing or extending one stores a staff reply at once, but with a time REPLY_DELAY_MS ahead;
 * reading skips entries whose time hasn't come, so the reply appears later without any timer.
 * Process and read status are worked out from the visible replies and readAt on each request.
 * Access to a feedback goes through ownFeedbacks, which keeps riders apart.
 */
import { asRecords, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { page } from '../paging'
import { type Entry, type Feedback, FEEDBACK_TYPES, feedbacks, REPLY_DELAY_MS } from '../world/feedback'
import { timeText } from '../world/time'
import { uploads } from '../world/uploads'

const ownFeedbacks = ({ world, rider }: RiderCall): Feedback[] =>
  feedbacks(world).filter(({ userId }) => userId === rider.userId)

/**
 * An id that belongs to another rider gives the same error as an unknown one.
 */
const ownFeedback = (call: RiderCall, id: unknown): Feedback =>
  ownFeedbacks(call).find((feedback) => feedback.id === asText(id)) ?? refuse(500, '反馈不存在')

/**
 * Stored order isn't time order, so the sort is needed. With a delay of 60, a feedback filed at 0
 * and extended at 5 holds the times 60, 5, 65 and must be read as 5, 60, 65. The filter makes a
 * new array, so the stored conversation isn't reordered.
 */
const entriesOf = ({ conversation }: Feedback, now: number): Entry[] =>
  conversation.filter(({ time }) => time <= now).sort((one, other) => one.time - other.time)

const lastReply = (feedback: Feedback, now: number): Entry | undefined =>
  entriesOf(feedback, now).findLast(({ isStaff }) => isStaff)

/**
 * A feedback without a visible reply counts as time 0 and so as read. Opening it before the reply
 * is due doesn't mark that reply as read, since its time is later than readAt.
 */
const isUnread = (feedback: Feedback, now: number): boolean =>
  (lastReply(feedback, now)?.time ?? 0) > feedback.readAt

const staffReply = (content: string, now: number): Entry => ({
  isStaff: true,
  content,
  time: now + REPLY_DELAY_MS,
})

function feedbackRecord(feedback: Feedback, { now, origin }: RiderCall) {
  const { id, form, time, isResolved } = feedback
  const reply = lastReply(feedback, now)
  // The form is spread first so that the id, status and times set here win over fields of the same
  // name sent by the rider. The status is 2 once resolved, 1 after a visible staff reply and 0
  // before it. Relative picture addresses get the origin, absolute ones stay as they are.
  return {
    ...form,
    id,
    typeStr: FEEDBACK_TYPES[asText(form.type)],
    imgs: asRecords(form.imgs).map((file) => ({ ...file, url: new URL(asText(file.url), origin).href })),
    createTime: timeText(time),
    updateTime: reply && timeText(reply.time),
    processStatus: isResolved ? 2 : reply ? 1 : 0,
    processReply: reply?.content,
    readStatus: isUnread(feedback, now) ? 0 : 1,
  }
}

export default answers({
  'POST /openApi/afterSalesFeedback/uploadFile': ({ files, world, origin }) =>
    files.map((file) => ({ name: file.name, url: origin + uploads(world).keep(file) })),

  'POST /openApi/afterSalesFeedback/saveAfterSalesFeedback'({ data, rider, world, now }) {
    if (!FEEDBACK_TYPES[asText(data.type)] || !data.problemDescription)
      refuse(500, '请填写反馈类型和问题描述')
    // New entries go to the front, so lists show the latest first. The id is the count plus one,
    // which stays unique only as long as no feedback is ever removed from the list.
    feedbacks(world).unshift({
      id: String(feedbacks(world).length + 1),
      userId: rider.userId,
      form: data,
      time: now,
      readAt: now,
      isResolved: false,
      conversation: [staffReply('您好，反馈已收到，我们已转交相关同事，会在一个工作日内联系您。', now)],
    })
  },
  'POST /openApi/afterSalesFeedback/saveAfterSalesFeedbackReply'(call) {
    const { data, now } = call
    const feedback = ownFeedback(call, data.feedbackId)
    // Ownership and content are checked before anything changes, so a refused reply doesn't reopen
    // a resolved feedback.
    const content = asText(data.content) || refuse(500, '请填写补充内容')
    feedback.isResolved = false
    feedback.conversation.push(
      { isStaff: false, content, imgs: asRecords(data.imgs), videos: asRecords(data.videos), time: now },
      staffReply('补充信息已收到，谢谢您，我们继续跟进。', now),
    )
  },

  'POST /openApi/afterSalesFeedback/queryByPage': (call) =>
    page(
      ownFeedbacks(call).map((feedback) => feedbackRecord(feedback, call)),
      call.data,
    ),
  'POST /openApi/afterSalesFeedback/queryAfterSalesFeedbackConversation'(call) {
    const entries = entriesOf(ownFeedback(call, call.data.id), call.now)
    const rows = entries.map(({ isStaff, time, ...own }, index) => ({
      ...own,
      id: index + 1,
      staffFlag: isStaff ? 1 : 0,
      createTime: timeText(time),
    }))
    return page(rows, call.data)
  },
  'POST /openApi/afterSalesFeedback/read'(call) {
    // Only the time of reading is stored; replies that fall due afterwards become unread by
    // themselves.
    ownFeedback(call, call.data.id).readAt = call.now
  },
  'GET /openApi/afterSalesFeedback/queryAfterSalesFeedbackUnReadCount': (call) => ({
    count: ownFeedbacks(call).filter((feedback) => isUnread(feedback, call.now)).length,
  }),
})

export const examples: Examples = {
  'pages/baseInfo/complaint/detail': { from: 'pages/baseInfo/complaint/list', taps: ['早上冷车启动'] },
  'pages/feedback/detail': { from: 'pages/feedback/list', taps: ['早上冷车启动'] },
  'pages/feedback/list': [{}, { name: 'empty', account: '13800000002' }],
  'pages/feedback/add': [
    { taps: ['btn.sub'] },
    { name: 'adding to one', query: { pageType: 'append', feedbackId: 2 } },
  ],
}
