import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse, type RiderCall } from '../frame'
import { members } from '../world/community/members'
import { posts } from '../world/community/posts'
import { SAMPLE } from '../world/community/samplePosts'
import { part } from '../world/world'
import { postOf } from './posts'

const REASONS = ['垃圾广告', '辱骂攻击', '危险驾驶', '虚假交易', '侵犯隐私']

/** The reasons of all reports, by who has reported what. */
export const reports = part(() => new Map<string, string>())

function report({ world, rider, data }: RiderCall, subject: string): string {
  const reason = REASONS[Number(data.reason) - 1] ?? asText(data.other_reason).trim()
  const key = `${rider.userId} ${subject}`
  if (!reason) return refuse(400, '请填写举报原因')
  if (reports(world).has(key)) return refuse(400, '您已举报过，请等待处理')
  reports(world).set(key, reason)
  return '举报成功，我们会尽快处理'
}

export default answers({
  'POST /agapi/user/getReportReason': open(() => ({
    data: REASONS.map((name, index) => ({ id: index + 1, name })),
  })),
  'POST /agapi/user/reportForum': (call) => report(call, `post ${postOf(call, 'content').id}`),
  'POST /agapi/user/reportComment'(call) {
    const { id } = posts(call.world).comment(call.data.content) ?? refuse(400, '评论不存在')
    return report(call, `comment ${id}`)
  },
  'POST /agapi/user/reportUser'(call) {
    const { uid } = members(call.world).byId(call.data.to_uid) ?? refuse(400, '用户不存在')
    return report(call, `user ${uid}`)
  },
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
