import { asText } from '@/kit/data'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { type Board, boardClasses, boards, isClosed } from '../world/community/boards'
import { events } from '../world/community/events'
import { isPinned } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { members } from '../world/community/members'
import { bit, boardRecord, eventRecord, viewOf } from '../world/community/records'
import { mayVisit, moderates, visiblePosts } from '../world/community/rights'
import { managedPost } from './posts'

export function boardOf({ world, data }: Pick<Call, 'world' | 'data'>, field = 'fid'): Board {
  return boards(world).find(({ id }) => id === Number(data[field])) ?? refuse(400, '版块不存在')
}

/** All boards under their headings. */
function groups(call: Call) {
  const view = viewOf(call)
  const names = [...new Set(boards(call.world).map(({ group }) => group))]
  return {
    list: names.map((name, index) => ({
      id: index + 1,
      name,
      child_list: boards(call.world)
        .filter(({ group }) => group === name)
        .map((board) => ({ ...boardRecord(board, view), child_list_three: [] })),
    })),
  }
}

export default answers({
  'POST /agapi/com/forumSend': open(groups),
  'GET /agapi/com/forumSend': open(groups),
  'POST /agapi/com/getTransferFid': groups,
  'GET /agapi/com/forumListOne': open((call) =>
    Number(call.data.is_official) === 2 ? { list: [] } : groups(call),
  ),
  'GET /agapi/com/forumListTwo': open((call) => void boardOf(call, 'id')),
  'GET /agapi/com/allForumListPc': open((call) => {
    const { forum_type, search_forum } = call.data
    const found = boards(call.world).filter(
      ({ name, title }) => forum_type !== 'user' && (name + title).includes(asText(search_forum)),
    )
    const view = viewOf(call)
    return {
      list: rowsOfPage(found, call.data).map((board) => boardRecord(board, view)),
      count: found.length,
    }
  }),
  'GET /agapi/com/subareaForumPc': open(() =>
    ['同城', '同款车', '同好'].map((name, id) => ({ id: id + 1, name })),
  ),
  'GET /agapi/com/forumSortList': open(() =>
    ['综合', '最新', '最热'].map((name, id) => ({ id: id + 1, name })),
  ),
  'POST /agapi/com/getMyJoinForum': (call) => {
    const joined = boards(call.world).filter((board) => board.members.has(call.rider.userId))
    const view = viewOf(call)
    return { list: rowsOfPage(joined, call.data).map((board) => boardRecord(board, view)) }
  },
  'POST /agapi/com/forumClassList': open(() => ({
    // The pages add the general class themselves.
    list: boardClasses.slice(1).map((entry) => ({ ...entry, is_anonymous: 1, is_anonymous_choose: 1 })),
  })),
  'POST /agapi/com/forumIndex': open((call) => {
    const board = boardOf(call)
    const own = visiblePosts(viewOf(call)).filter((post) => post.board === board)
    const pinned = own.find((post) => isPinned(post, 'detail_top', call.now))
    const titles = own.filter((post) => isPinned(post, 'top', call.now))
    const news = own.filter((post) => post.kind === 'news' && !titles.includes(post)).slice(0, 1)
    const tab = (id: number, name: string, type: string, flow = 1) => ({
      id,
      name,
      type,
      information_flow_show: flow,
    })
    return {
      forum: boardRecord(board, viewOf(call)),
      detail_top: pinned ? postRecord(pinned, viewOf(call)) : [],
      notice: [...titles, ...news].map(({ id, title, paragraphs }) => ({
        id,
        tid: id,
        title: title || paragraphs[0],
      })),
      thread: [
        tab(1, '全部', 'all'),
        tab(2, '精华', 'essence'),
        tab(3, '动态', 'weibo', board.name === '摄影' ? 2 : 1),
        tab(4, '视频', 'video'),
        tab(5, '问题', 'answer'),
      ],
    }
  }),
  'POST /agapi/com/forumInfo': open((call) => boardRecord(boardOf(call), viewOf(call))),
  'POST /agapi/com/getForumSet': open((call) => boardRecord(boardOf(call), viewOf(call))),
  'POST /agapi/event/get_forum_event': open((call) => {
    const { name } = boardOf(call, 'forum_id')
    const found = events(call.world).filter(() => name === '组队约骑' || name === '摩旅')
    return rowsOfPage(found, call.data).map((event) => eventRecord(event, viewOf(call)))
  }),

  'POST /agapi/com/addToForum'(call) {
    const board = boardOf(call, 'id')
    const { uid } = members(call.world).of(call.rider)
    if (isClosed(board) && !board.members.has(uid)) return refuse(400, '该版块需要申请或付费后加入')
    if (!board.members.delete(uid)) board.members.add(uid)
    return { info: '操作成功', audit: 1, audit_message: '' }
  },
  'POST /agapi/com/joinBlock': (call) => ({ info: `已申请加入${boardOf(call).name}，请等待审核` }),
  'POST /agapi/com/getBlockPower': open((call) => ({
    audit: bit(mayVisit(viewOf(call).viewer, boardOf(call))),
    audit_message: boardOf(call).isRestricted ? '说说你带过的队和常跑的路线' : '',
    fid: boardRecord(boardOf(call), viewOf(call)),
  })),
  'POST /agapi/visit_audit/get_forum_power': open((call) => {
    const board = boardRecord(boardOf(call), viewOf(call))
    const isAllowed = bit(mayVisit(viewOf(call).viewer, boardOf(call)))
    return {
      visit: { visit: isAllowed },
      audit: { audit: isAllowed, fid: board },
      send_thread: { send_thread: isAllowed },
      user: { is_user: board.is_member },
    }
  }),
  'POST /agapi/com/isNoForumUser': open(() => refuse(400, '该版块无需付费')),
  'POST /agapi/com/forumConfirmOrder': () => refuse(400, '该版块无需付费'),
  'POST /agapi/com/forumCreateOrder': () => refuse(400, '该版块无需付费'),
  'POST /agapi/com/forumPayOrder': () => refuse(400, '订单不存在'),
  'POST /agapi/com/transferForum'(call) {
    managedPost(call, 'tid').board = boardOf(call, 'id')
    return { info: '移帖成功' }
  },
  'POST /agapi/com/isForumAdmin': open((call) => {
    const board = boards(call.world).find(({ id }) => id === Number(call.data.fid))
    const forum_admin = bit(moderates(viewOf(call).viewer, board))
    return { forum_admin, forum_super_admin: 0, is_admin: 0, channel_admin: 0 }
  }),
})
