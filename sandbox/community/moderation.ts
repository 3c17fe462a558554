import { asNumber } from '@/kit/data'
import { answers, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { boards } from '../world/community/boards'
import { members, userRecord } from '../world/community/members'
import { boardRecord, viewOf } from '../world/community/records'
import { boardOf } from './boards'
import { postOf } from './posts'

/** The first rider of the phone app moderates the first board. */
function moderated(call: RiderCall) {
  return call.rider.userId === '100200' ? boards(call.world).slice(0, 1) : []
}

function mustModerate(call: RiderCall, fid: unknown): void {
  if (!moderated(call).some(({ id }) => id === Number(fid))) refuse(400, '没有权限')
}

const reasons = (names: string[]) => names.map((name, id) => ({ id, name }))

const decided = (call: RiderCall) => {
  if (!moderated(call).length) return refuse(400, '没有权限')
  return { info: '操作成功' }
}

export default answers({
  'POST /agapi/com/management'(call) {
    const post = postOf(call)
    mustModerate(call, post.board?.id)
    const mark = ({ essence: 'essence', recommend: 'recommended', index_top: 'top' } as const)[
      String(call.data.type)
    ]
    if (mark) post.marks[mark] = asNumber(call.data.is_on) === 1
    return { info: '操作成功' }
  },
  'POST /agapi/com/myForumAdminList': (call) =>
    moderated(call).map((board) => ({ level: '版主', forum: boardRecord(board, viewOf(call)) })),
  'POST /agapi/com/forumAdminList': open((call) => {
    boardOf(call)
    const [one, ...two] = members(call.world).all.filter(({ rztx }) => rztx === '认证领队')
    const shown = (list: (typeof one)[]) => list.map((member) => member && userRecord(member, call.origin))
    return { adminOne: shown([one]), adminTwo: shown(two), adminThree: [] }
  }),
  'POST /agapi/com/forumAdminApply': () => ({ info: '申请已提交，请等待审核' }),
  'POST /agapi/com/forumInfoAdmin'(call) {
    const { post_count, member_count } = boardRecord(boardOf(call), viewOf(call))
    return { post_count, member_count, today_post: 6, today_member: 3 }
  },
  'POST /agapi/com/forumAdminApplyList': () => [],
  'POST /agapi/com/reviewForumAdmin': decided,
  'POST /agapi/com/reviewForumMember': decided,
  'POST /agapi/com/forumAdminMemberList'(call) {
    const board = boardOf(call)
    const found = members(call.world).all.filter(({ uid }) => board.members.has(uid))
    return rowsOfPage(found, call.data).map((member) => userRecord(member, call.origin, viewOf(call).viewer))
  },
  'POST /agapi/com/reviewPostContentList': () => [],
  'POST /agapi/com/reviewThreadContentApply': decided,
  'POST /agapi/com/getBanTimeAndReason': () => ({
    reason: reasons(['广告', '辱骂他人', '危险驾驶内容', '反复灌水']),
    time: [1, 7, 30].map((value, id) => ({ id, name: `${value} 天`, value })),
  }),
  'POST /agapi/com/getDeleteReason': () => reasons(['广告', '与版块无关', '重复发布', '危险驾驶内容']),
  'POST /agapi/com/prohibit': decided,
  'POST /agapi/com/relieveProhibit': decided,
  /** `muted` holds the reason why riders may not publish. */
  'POST /agapi/com/isUserProhibit'({ world }) {
    const info = world.setting('muted', '')
    return info ? refuse(400, String(info)) : { info: '' }
  },
  'POST /agapi/com/getBanUserList': () => [],
  'POST /agapi/com/forumAdminScoreLogList': () => [],
  'POST /agapi/com/getAdminSet': () => ({ review_post: 1, review_member: 1, prohibit: 1, reward: 1 }),
  'POST /agapi/user/getReportReason': open(() =>
    reasons(['垃圾广告', '辱骂攻击', '危险驾驶', '虚假交易', '侵犯隐私', '其他']),
  ),
  'POST /agapi/user/reportUser': () => '举报成功，我们会尽快处理',
  'POST /agapi/user/reportForum': () => '举报成功，我们会尽快处理',
  'POST /agapi/user/reportComment': () => '举报成功，我们会尽快处理',
})
