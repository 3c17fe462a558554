/*
 * Takes riders' reports on posts, comments and members. Each route finds the subject first and
 * refuses if it is missing; `report` then settles the reason and stores the report as open, where
 * the moderators' queue picks up those on content.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse, type RiderCall } from '../frame'
import { members } from '../world/community/members'
import { posts } from '../world/community/posts'
import { type Report, reports } from '../world/community/reports'
import { SAMPLE } from '../world/community/samplePosts'
import { postOf } from './posts'

/**
 * The id given to the client is the position here plus one, and `report` reads it back the same
 * way, so both depend on this order.
 */
const REASONS = ['垃圾广告', '辱骂攻击', '危险驾驶', '虚假交易', '侵犯隐私']

function report({ world, rider, data, now }: RiderCall, subject: Report['subject']): string {
  // Reason 3 gives the third text. A number outside 1 to 5, or none, falls back to the rider's own
  // words, trimmed so that blanks count as no reason.
  const reason = REASONS[Number(data.reason) - 1] ?? asText(data.other_reason).trim()
  const [reporter, all] = [members(world).of(rider), reports(world)]
  if (!reason) return refuse(400, '请填写举报原因')
  // Blocks a second report only while the first is open; once it is closed, the same rider can
  // report the same subject again.
  if (all.some((it) => it.isOpen && it.reporter === reporter && it.subject === subject)) {
    return refuse(400, '您已举报过，请等待处理')
  }
  // The newest goes first. The id follows from the length, so it stays unique only as long as
  // reports are closed and not taken out of the list.
  all.unshift({ id: all.length + 1, reporter, subject, reason, time: now, isOpen: true })
  return '举报成功，我们会尽快处理'
}

export default answers({
  'POST /agapi/user/getReportReason': open(() => ({
    data: REASONS.map((name, index) => ({ id: index + 1, name })),
  })),
  'POST /agapi/user/reportForum': (call) => report(call, postOf(call, 'content')),
  'POST /agapi/user/reportComment': (call) =>
    report(call, posts(call.world).comment(call.data.content) ?? refuse(400, '评论不存在')),
  'POST /agapi/user/reportUser': (call) =>
    report(call, members(call.world).byId(call.data.to_uid) ?? refuse(400, '用户不存在')),
})

export const examples: Examples = {
  'packageA/report/report': [
    {
      query: {
        type: 'forum',
        id: SAMPLE.article,
        to_uid: 200003,
        text: '两个方向我各骑了一遍，结论是顺时针。',
      },
      taps: ['report.other'],
    },
    { name: 'a member', query: { type: 'user', to_uid: 200003 } },
  ],
}
