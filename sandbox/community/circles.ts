/*
 * Manages rider-made circles, from creating and editing to giving up, and brings members into any
 * listed board by notice or invitation link. Listed boards and unapproved circles are separate
 * lists; lookups for managing join them, while invitations search only the listed ones. Forms pass
 * through one function that checks everything before it writes. Invitation codes are found or made
 * on demand, and a link is resolved by comparing its code with those of each board.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, reply, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { apply, hasApplied } from '../world/community/applications'
import { type Board, boards } from '../world/community/boards'
import {
  type CircleBoard,
  CircleStatus,
  FIRST_CIRCLE_ID,
  firstCircles,
  newCircle,
  partitions,
} from '../world/community/circles'
import { memberOf, members, userRecord } from '../world/community/members'
import { notify } from '../world/community/notices'
import { bit, boardRecord, viewOf } from '../world/community/records'
import { moderates } from '../world/community/rights'
import { part, type World } from '../world/world'
import { mustModerate } from './moderation'

/** Circles that are in review or refused. Only their owners see them. */
const unapproved = part(() => firstCircles().filter(({ circle }) => circle.status !== CircleStatus.open))
/**
 * The counter starts after the initial circles and only goes up, so the id of an abandoned circle
 * is not given out again. With 5 initial circles, the first new id is FIRST_CIRCLE_ID + 5.
 */
const ids = part(() => ({ next: FIRST_CIRCLE_ID + firstCircles().length }))

/**
 * A circle is told from the site's own boards solely by having a circle part.
 */
const isCircle = (board: Board): board is CircleBoard => board.circle !== undefined
const circles = (world: World) => [...boards(world).filter(isCircle), ...unapproved(world)]

const said = (text: string, data: unknown = null) => reply({ code: 200, msg: text, data })

function circleOf({ world, data }: Call): CircleBoard {
  return circles(world).find(({ id }) => id === Number(data.id)) ?? refuse(400, '圈子不存在')
}

/**
 * Not finding the circle and lacking the right to manage it are refused with different messages.
 */
function managedCircle(call: RiderCall): CircleBoard {
  const board = circleOf(call)
  return moderates(viewOf(call).viewer, board) ? board : refuse(400, '没有权限')
}

/** The invitation codes of the site's own boards. A circle holds its own. */
const boardCodes = part(() => new Map<Board, CircleBoard['circle']['codes']>())

/**
 * Returns the stored object itself, not a copy, so getInviteUrl can replace a code in place. For a
 * board without codes, a pair is made on first use and remembered; without the set, each call
 * would give new codes and no link would ever match.
 */
function codesOf(world: World, board: Board) {
  const codes = board.circle?.codes ??
    boardCodes(world).get(board) ?? { direct: newCode(), reviewed: newCode() }
  boardCodes(world).set(board, codes)
  return codes
}

const newCode = () => crypto.randomUUID().slice(0, 8)

/**
 * Searches listed boards only and may give undefined, which the callers handle by a fallback or by
 * passing it to mustModerate.
 */
const listedBoard = ({ world, data }: Call) => boards(world).find(({ id }) => id === Number(data.id))

/**
 * The code alone identifies the board and tells whether joining needs review, since each board has
 * one code for either way.
 */
function invitationOf({ world, data }: Call) {
  const code = asText(data.code)
  const board = boards(world).find((it) => Object.values(codesOf(world, it)).includes(code))
  if (!board) return refuse(400, '邀请链接已失效')
  return { board, isReviewed: code === codesOf(world, board).reviewed }
}

/**
 * In is_member, 1 means joined, 2 means an application is waiting and 0 means neither. Membership
 * is tested first, so it wins over an application. Boards that are not circles report the open
 * status.
 */
function record(board: Board, call: RiderCall) {
  const member = memberOf(call)
  const isWaiting = hasApplied(call.world, { board, member, kind: 'member' })
  return {
    ...boardRecord(board, viewOf(call)),
    pid: board.circle?.partitionId,
    property: bit(board.takesApplications),
    status: board.circle?.status ?? CircleStatus.open,
    is_member: board.members.has(member.uid) ? 1 : isWaiting ? 2 : 0,
  }
}

/** Writes the form into the circle, or refuses it whole. */
function fill(board: CircleBoard, { world, data }: Call): void {
  // All refusals come before the first assignment below, because the board may already be live and
  // must not be left half changed.
  const name = asText(data.name).trim() || refuse(400, '请输入圈子名称')
  const partition = partitions.find(({ id }) => id === Number(data.pid)) ?? refuse(400, '分区不存在')
  // Names must be unique across listed and unapproved boards. The board itself is skipped, so a
  // circle can be saved under its present name.
  if ([...boards(world), ...unapproved(world)].some((other) => other !== board && other.name === name)) {
    refuse(400, '该名称已被使用')
  }
  board.name = name
  board.title = asText(data.title)
  board.group = partition.name
  board.picture = asText(data.logo) || `/sandbox/pictures/scene-lake-${board.id}.svg`
  board.rules = asText(data.content)
  board.takesApplications = asNumber(data.property) === 1
  board.circle.partitionId = partition.id
  board.circle.summary = asText(data.summary)
  board.circle.background = asText(data.background)
}

export default answers({
  'GET /agapi/com/subareaForumPc': open(() => partitions),
  'POST /agapi/com/createUpdateCircle'(call) {
    // An id in the form means editing; without one a circle is created.
    if (call.data.id) {
      const board = managedCircle(call)
      fill(board, call)
      // Saving a refused circle sends it back into review, while the other statuses stay as they
      // are.
      if (board.circle.status === CircleStatus.refused) board.circle.status = CircleStatus.inReview
      return said('保存成功')
    }
    // The form is written before the circle is listed, so a refused form leaves no circle behind.
    // The id it took is still used up.
    const board = newCircle(ids(call.world).next++, call.rider.userId)
    fill(board, call)
    boards(call.world).push(board)
    return said('创建成功')
  },
  'GET /agapi/com/myCircles': (call) => {
    const managed = circles(call.world).filter((board) => moderates(viewOf(call).viewer, board))
    return rowsOfPage(managed, call.data).map((board) => record(board, call))
  },
  'GET /agapi/com/getCircleById': (call) => record(listedBoard(call) ?? managedCircle(call), call),
  'POST /agapi/com/abandonCircle'(call) {
    const board = circleOf(call)
    // Compares the owner directly, which is narrower than the moderator check used for editing.
    if (board.circle.owner !== call.rider.userId) return refuse(400, '只有圈主可以放弃圈子')
    const list: Board[] =
      board.circle.status === CircleStatus.open ? boards(call.world) : unapproved(call.world)
    list.splice(list.indexOf(board), 1)
    return '已放弃该圈子'
  },
  'GET /agapi/com/get_invite_users'(call) {
    // Leaves out those who have already joined. If fid matches no listed board, joined is
    // undefined and nobody is left out.
    const joined = boards(call.world).find(({ id }) => id === Number(call.data.fid))?.members
    const found = members(call.world).all.filter(
      ({ uid, nickname }) => !joined?.has(uid) && nickname.includes(asText(call.data.keyword)),
    )
    const { viewer } = viewOf(call)
    return rowsOfPage(found, call.data).map((member) => ({
      ...userRecord(member, call.origin, viewer),
      fans: members(call.world).fansOf(member).length,
    }))
  },
  'POST /agapi/com/inviteCircleMember'(call) {
    const board = mustModerate(call, listedBoard(call))
    const uids = asText(call.data.uid).split(',')
    // Unknown uids are dropped silently, and the request is refused only if none is left. Members
    // who have already joined count here but get no notice below.
    const invited = members(call.world).all.filter(({ uid }) => uids.includes(uid))
    if (!invited.length) return refuse(400, '请选择要邀请的用户')
    for (const member of invited.filter(({ uid }) => !board.members.has(uid))) {
      notify(call.world, member, {
        title: '邀请你加入圈子',
        content: `${call.rider.nickName} 邀请你加入“${board.name}”。`,
        route: 'invite',
        // Membership begins when the notice is accepted, not when it is sent.
        onAccept: () => board.members.add(member.uid),
      })
    }
    return said('邀请成功')
  },
  'GET /agapi/com/getInviteUrl'(call) {
    const codes = codesOf(call.world, mustModerate(call, listedBoard(call)))
    const kind = asNumber(call.data.audit) ? 'reviewed' : 'direct'
    // Replaces only the kind asked for. The old link of that kind stops matching in invitationOf,
    // while the other one goes on working.
    if (asNumber(call.data.refresh)) codes[kind] = newCode()
    return {
      url: {
        h5_url: `${call.origin}/hybrid/html/cmty/#/packageA/circle/invite?inviteCode=${codes[kind]}`,
      },
    }
  },
  'GET /agapi/com/check_invite_url': open((call) => {
    const { board, isReviewed } = invitationOf(call)
    return { fid: board.id, audit: bit(isReviewed) }
  }),
  'GET /agapi/com/activeInviteCode'(call) {
    // Members are answered first, so following a link again neither joins twice nor files an
    // application. A reviewed code files one of kind member, which record then reports as 2; a
    // direct code joins at once.
    const { board, isReviewed } = invitationOf(call)
    const member = memberOf(call)
    if (board.members.has(member.uid)) return '您已经是圈子成员'
    if (isReviewed) apply(call.world, { board, member, kind: 'member' }, '通过邀请链接申请')
    else board.members.add(member.uid)
    return said(isReviewed ? '申请已提交，请等待审核' : '加入成功', { fid: board.id })
  },
})

export const examples: Examples = {
  'packageA/circle/create-circle': [{}, { name: 'a refused circle', query: { editId: 905 } }],
  'packageA/circle/invite': [
    { query: { inviteCode: 'ring902' } },
    { name: 'expired', query: { inviteCode: 'old' } },
  ],
}
