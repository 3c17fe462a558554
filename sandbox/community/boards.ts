import { asNumber, asText } from '@/kit/data'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { type Board, boards } from '../world/community/boards'
import { events } from '../world/community/events'
import { members } from '../world/community/members'
import { posts } from '../world/community/posts'
import { boardRecord, eventRecord, viewOf } from '../world/community/records'
import { postOf } from './posts'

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

const classes = ['综合', '图文', '求助']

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
    list: classes.map((name, id) => ({ id: id + 1, name, is_anonymous: 1, is_anonymous_choose: 1 })),
  })),
  'POST /agapi/com/forumIndex': open((call) => {
    const board = boardOf(call)
    const [news] = posts(call.world).all.filter((post) => post.board === board && post.kind === 'news')
    const tab = (id: number, name: string, type: string, flow = 1) => ({
      id,
      name,
      type,
      information_flow_show: flow,
    })
    return {
      forum: boardRecord(board, viewOf(call)),
      detail_top: [],
      notice: news ? [{ id: news.id, tid: news.id, title: news.title }] : [],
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
    const { members: joined } = boardOf(call, 'id')
    const { uid } = members(call.world).of(call.rider)
    if (!joined.delete(uid)) joined.add(uid)
    return { info: '操作成功', audit: 1, audit_message: '' }
  },
  'POST /agapi/com/joinBlock': (call) => ({ info: `已申请加入${boardOf(call).name}，请等待审核` }),
  'POST /agapi/com/getBlockPower': open((call) => ({
    audit: 1,
    audit_message: '',
    fid: boardRecord(boardOf(call), viewOf(call)),
  })),
  'POST /agapi/visit_audit/get_forum_power': open((call) => {
    const board = boardRecord(boardOf(call), viewOf(call))
    return {
      visit: { visit: 1 },
      audit: { audit: 1, fid: board },
      send_thread: { send_thread: 1 },
      user: { is_user: board.is_member },
    }
  }),
  'POST /agapi/com/isNoForumUser': open(() => refuse(400, '该版块无需付费')),
  'POST /agapi/com/forumConfirmOrder': () => refuse(400, '该版块无需付费'),
  'POST /agapi/com/forumCreateOrder': () => refuse(400, '该版块无需付费'),
  'POST /agapi/com/forumPayOrder': () => refuse(400, '订单不存在'),
  'POST /agapi/com/transferForum'(call) {
    const post = postOf(call, 'tid')
    if (post.author !== viewOf(call).viewer) return refuse(400, '没有权限')
    post.board = boardOf(call, 'id')
    return { info: '移帖成功' }
  },
  'POST /agapi/com/isForumAdmin': open(({ data, rider }) => {
    // The first rider of the phone app moderates the first board.
    const is = rider?.userId === '100200' && asNumber(data.fid) === 345 ? 1 : 0
    return { forum_admin: is, forum_super_admin: 0, is_admin: 0, channel_admin: 0 }
  }),
})
