/*
 * Lets moderators pin, mark and reward posts, mute or remove members, and look through the records
 * of this. These actions pass `mustModerate` first, with the board taken from the post, the
 * request or the stored mute, depending on the action. Mutes and rewards go to the front of lists
 * shared by the whole world, with ids counted from the list's length. A mute is ended by moving
 * its end time and stays in its list, so those ids remain unique.
 */
import { asNumber, asRecords, asText } from '@/kit/data'
import { answers, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { type Board, boards } from '../world/community/boards'
import { ledger, toCents } from '../world/community/ledger'
import { mayPublish, mutes, rewards } from '../world/community/measures'
import { notify } from '../world/community/notices'
import { type Member, memberOf, members, userRecord } from '../world/community/members'
import type { Post } from '../world/community/post'
import { boardRecord, viewOf } from '../world/community/records'
import { moderates } from '../world/community/rights'
import { DAY, timeText } from '../world/time'
import { boardOf } from './boards'
import { personRecord } from './members'
import { postOf } from './posts'

export const moderated = (call: RiderCall) =>
  boards(call.world).filter((board) => moderates(viewOf(call).viewer, board))

/**
 * A post without a board is refused just like a board that the caller doesn't moderate. Returning
 * the board lets callers check and use it in one expression. The comparison is by identity, so the
 * board has to be the object held in `boards(world)`.
 */
export function mustModerate(call: RiderCall, board?: Board): Board {
  return board && moderated(call).includes(board) ? board : refuse(400, '没有权限')
}

/** The requested board, or else all boards that the member moderates. */
export const chosenBoards = (call: RiderCall) =>
  asNumber(call.data.fid) ? [mustModerate(call, boardOf(call))] : moderated(call)

/**
 * Maps the names used in requests to the fields of a post's marks; `light`, for example, sets
 * `bold`.
 */
const MARKS = { essence: 'essence', recommend: 'recommended', light: 'bold' } as const

/** Reason 0 means that the moderator types a reason. */
const muteReasons = [
  ...['广告', '辱骂他人', '危险驾驶内容', '反复灌水'].map((name, place) => ({ id: place + 1, name })),
  { id: 0, name: '其他' },
]
/**
 * Requests send the id and not the number of days: id 2 stands for 7 days.
 */
const muteLengths = [1, 7, 30].map((value, place) => ({ id: place + 1, name: `${value} 天`, value }))

/** When a pin ends. `end_time` is a date if `custom` is 1, otherwise days; without it the pin is permanent. */
function pinEnd({ data, now }: RiderCall): number {
  // 0 or an unreadable number becomes Infinity. If `custom` is set, this value goes unused.
  const days = asNumber(data.end_time) || Infinity
  // An `end_time` of 3 gives the time three days from now, and Infinity days give an end of
  // Infinity.
  const end = asNumber(data.custom) ? new Date(asText(data.end_time)).getTime() : now + days * DAY
  // An unreadable date becomes NaN, for which the comparison is false, so it is refused along with
  // past dates and negative days.
  return end > now ? end : refuse(400, '结束时间必须晚于当前时间')
}

function reward(call: RiderCall, post: Post): void {
  const { data, world, rider, now } = call
  // Adds up the rows of the request: 5 and 10 make 15 points. No rows give 0, which is refused
  // before anything is credited.
  const points = asRecords(data.reward).reduce((sum, { num }) => sum + asNumber(num), 0)
  if (points <= 0) return refuse(400, '请选择奖励数量')
  // The author is credited even if the post is nameless; the log list hides the name instead.
  ledger(world).of(post.author.uid).credit('score', toCents(points), { type: 'income', info: '版主奖励' })
  const [moderator, reason] = [members(world).of(rider), asText(data.reward_explain)]
  // The id is worked out before the entry goes in, so the first reward gets 1. The newest entry
  // comes first.
  rewards(world).unshift({ id: rewards(world).length + 1, moderator, post, points, reason, time: now })
}

/**
 * Ids start at 0 here, unlike those of the mute reasons, where 0 is reserved for a typed reason.
 */
const reasons = (names: string[]) => names.map((name, id) => ({ id, name }))

export const boardName = ({ id, name }: Board) => ({ id, name, type: 1 })

/** The super moderators are a circle's founder and, on other boards, certified leaders. */
const isSuper = ({ uid, rztx }: Member, { circle }: Board) =>
  circle ? circle.owner === uid : rztx === '认证领队'

/** Mutes for the length and the reason in the request. It replaces an earlier mute in that board. */
export function mute({ data, world, now }: RiderCall, member: Member, board: Board): void {
  // Comes before any change, so a refused request leaves earlier mutes as they were. The caller's
  // own permission isn't checked in this function; callers must do that first.
  if (moderates(member, board)) return refuse(400, '不能禁言版主')
  const days = muteLengths.find(({ id }) => id === Number(data.time))?.value ?? refuse(400, '请选择禁言时长')
  // The test of `id` skips the entry with id 0, so its label is never taken as the reason. An
  // unknown id leads to the typed text too.
  const chosen = muteReasons.find(({ id }) => id && id === Number(data.prohibit_reason))
  // `||` also catches an empty typed reason, so no mute is stored without one.
  const reason = (chosen?.name ?? asText(data.other_reason)) || refuse(400, '请输入禁言理由')
  // Has to run before the new mute is added, or it would end that one as well. Mutes of the member
  // in other boards go on.
  for (const earlier of mutes(world))
    if (earlier.member === member && earlier.board === board) earlier.end = now
  mutes(world).unshift({ id: mutes(world).length + 1, member, board, days, end: now + days * DAY, reason })
  notify(world, member, { title: '你已被禁言', content: `你在“${board.name}”被禁言 ${days} 天：${reason}` })
}

export default answers({
  'POST /agapi/com/management'(call) {
    const post = postOf(call)
    // Stands before the branches, so that each type of action needs the permission for the post's
    // board.
    mustModerate(call, post.board)
    const { type } = call.data
    const isOn = asNumber(call.data.is_on) === 1
    // A reward ignores `is_on`. A pin stores its end time, or 0 when switched off, and `pinEnd`
    // isn't called then, so switching off needs no `end_time`. A mark stores just true or false.
    if (type === 'reward') reward(call, post)
    else if (type === 'index_top' || type === 'top' || type === 'detail_top')
      post.pins[type] = isOn ? pinEnd(call) : 0
    else if (type === 'essence' || type === 'recommend' || type === 'light') post.marks[MARKS[type]] = isOn
    else refuse(400, '参数错误')
    return { info: '操作成功' }
  },
  'POST /agapi/com/myForumAdminList': (call) =>
    moderated(call).map((board) => ({
      level: isSuper(memberOf(call), board) ? '超级版主' : '版主',
      forum: boardRecord(board, viewOf(call)),
    })),
  'POST /agapi/com/forumAdminList': open((call) => {
    const board = boardOf(call)
    // Splits the board's moderators in two without overlap: `adminOne` gets the ordinary ones,
    // `adminTwo` the super moderators.
    const ofRank = (isSuperRank: boolean) =>
      members(call.world)
        .all.filter((member) => moderates(member, board) && isSuper(member, board) === isSuperRank)
        .map((member) => personRecord(member, call))
    return { adminOne: ofRank(false), adminTwo: ofRank(true), adminThree: [] }
  }),
  'POST /agapi/com/forumAdminMemberList'(call) {
    const board = mustModerate(call, boardOf(call))
    // An empty keyword is contained in every nickname, so it lists all members of the board.
    const found = members(call.world).all.filter(
      ({ uid, nickname }) => board.members.has(uid) && nickname.includes(asText(call.data.keyword)),
    )
    // The page is cut first, so the records are built only for the rows that are sent.
    return rowsOfPage(found, call.data).map((member) => {
      const user = personRecord(member, call)
      return { id: member.uid, user, is_fans: user.is_follow }
    })
  },
  'POST /agapi/com/removeForumMember'(call) {
    const board = mustModerate(call, boardOf(call))
    const member = members(call.world).byId(call.data.uid) ?? refuse(400, '用户不存在')
    if (moderates(member, board)) return refuse(400, '不能移除版主')
    // `delete` tells whether the member was there. Removing somebody twice therefore succeeds both
    // times but sends one notice.
    if (board.members.delete(member.uid))
      notify(call.world, member, { title: '你已被移出', content: `你已被移出“${board.name}”。` })
    return { info: '操作成功' }
  },
  'POST /agapi/com/getBanTimeAndReason': () => ({ reason: muteReasons, time: muteLengths }),
  'POST /agapi/com/getDeleteReason': () => reasons(['广告', '与版块无关', '重复发布', '危险驾驶内容']),
  'POST /agapi/com/prohibit'(call) {
    const board = mustModerate(call, boardOf(call))
    mute(call, members(call.world).byId(call.data.uid) ?? refuse(400, '用户不存在'), board)
    return { info: '禁言成功' }
  },
  'POST /agapi/com/relieveProhibit'(call) {
    const lifted =
      mutes(call.world).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '记录不存在')
    // The board comes from the mute itself, not from the request, so naming another board doesn't
    // help a caller who lacks this one.
    mustModerate(call, lifted.board)
    // Ending it now is enough to hide it, because the list of muted members asks for an end later
    // than the current time.
    lifted.end = call.now
    notify(call.world, lifted.member, {
      title: '禁言已解除',
      content: `你在“${lifted.board.name}”的禁言已解除。`,
    })
    return { info: '已解除禁言' }
  },
  /** `muted` holds the reason why riders may not publish. */
  'POST /agapi/com/isUserProhibit': mayPublish,
  'POST /agapi/com/getBanUserList'(call) {
    const chosen = chosenBoards(call)
    // Ended mutes are still stored, so the time has to be compared here.
    const found = mutes(call.world).filter(({ board, end }) => chosen.includes(board) && end > call.now)
    return rowsOfPage(found, call.data).map(({ id, member, board, days, end }) => ({
      id,
      userInfo: userRecord(member, call.origin),
      time: { num: days, time_type: '天' },
      end_time: timeText(end),
      forum_name: boardName(board),
    }))
  },
  'POST /agapi/com/forumAdminScoreLogList'(call) {
    const chosen = chosenBoards(call)
    // Rewards for posts without a board belong to no moderator's list and are left out.
    const found = rewards(call.world).filter(({ post }) => post.board && chosen.includes(post.board))
    // For a nameless post the log hides the author's uid and nickname, but still names the
    // moderator. A post without a title is summed up by its first paragraph.
    return rowsOfPage(found, call.data).map(({ id, moderator, post, points, reason, time }) => ({
      id,
      create_time: timeText(time),
      admin_name: '版主',
      do_uid: moderator.uid,
      do_nickname: moderator.nickname,
      from: '奖励',
      uid: post.isNameless ? '' : post.author.uid,
      nickname: post.isNameless ? '匿名骑士' : post.author.nickname,
      type: post.kind === 'video' ? 6 : post.kind === 'short' ? 2 : 1,
      tid: post.id,
      thread: { summary: post.title || post.paragraphs[0] },
      reword: `积分 +${points}`,
      explain: reason,
      forum: post.board && boardName(post.board),
    }))
  },
  'POST /agapi/com/getAdminSet': () => ({ review_post: 1, review_member: 1, prohibit: 1, reward: 1 }),
})
