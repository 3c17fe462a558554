/*
 * Answers the endpoints for boards: directories, search, a board's front page, its events and
 * moving posts to it. Site boards and circles share one list and differ in whether `circle` is
 * set. Requests naming a board mostly go through `boardOf`, which refuses unknown ids, and the
 * answers are built by record functions that take the viewer's view. Directories are nested under
 * headings by `groups`, whose ids are positions and not stored anywhere.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { type Board, boardClasses, boards } from '../world/community/boards'
import { events } from '../world/community/events'
import { isPinned } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { bit, boardRecord, eventRecord, viewOf } from '../world/community/records'
import { moderates, visiblePosts } from '../world/community/rights'
import { managedPost } from './posts'

/**
 * `field` exists because endpoints send the id under different names: `fid`, `forum_id` or `id`. A
 * missing one becomes NaN, which equals no id, and is refused. Only `world` and `data` are needed,
 * so an example's preparation can call this too.
 */
export function boardOf({ world, data }: Pick<Call, 'world' | 'data'>, field = 'fid'): Board {
  return boards(world).find(({ id }) => id === Number(data[field])) ?? refuse(400, '版块不存在')
}

const ofClass = ({ world }: Call, areCircles: boolean) =>
  boards(world).filter(({ circle }) => Boolean(circle) === areCircles)

/** The site's boards, and the circles that the viewer has joined. */
const toPostIn = (call: Call) =>
  groups(
    call,
    boards(call.world).filter((board) => !board.circle || board.members.has(call.rider?.userId ?? '')),
  )

/** Boards under their headings. */
function groups(call: Call, found: Board[]) {
  const view = viewOf(call)
  // A Set keeps the order of first appearance, so headings follow the boards and are numbered from
  // 1 among those found. The same heading can therefore have another id when a different selection
  // of boards is passed in.
  const names = [...new Set(found.map(({ group }) => group))]
  return {
    list: names.map((name, index) => ({
      id: index + 1,
      name,
      child_list: found
        .filter(({ group }) => group === name)
        .map((board) => ({ ...boardRecord(board, view), child_list_three: [] })),
    })),
  }
}

export default answers({
  'POST /agapi/com/forumSend': open(toPostIn),
  'GET /agapi/com/forumSend': open(toPostIn),
  'POST /agapi/com/getTransferFid': toPostIn,
  'GET /agapi/com/forumListOne': open((call) =>
    groups(call, ofClass(call, Number(call.data.is_official) === 2)),
  ),
  'GET /agapi/com/forumListTwo': open((call) => {
    // The id is a position, so this must group the same site boards as the directory that
    // `forumListOne` gives for them; another selection could number the headings differently.
    const { list } = groups(call, ofClass(call, false))
    return (list.find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '分区不存在')).child_list
  }),
  'GET /agapi/com/allForumListPc': open((call) => {
    const { forum_type, search_forum } = call.data
    // Any `forum_type` other than 'user' searches the site boards. Name and title are searched as
    // one joined text.
    const found = ofClass(call, forum_type === 'user').filter(({ name, title }) =>
      (name + title).includes(asText(search_forum)),
    )
    const view = viewOf(call)
    return {
      // Unlike the directory, a search says in `is_member` alone whether the viewer has joined.
      list: rowsOfPage(found, call.data).map((board) => ({
        ...boardRecord(board, view),
        is_follow: undefined,
      })),
      count: found.length,
    }
  }),
  'GET /agapi/com/forumSortList': open(() =>
    ['综合', '最新', '最热'].map((name, id) => ({ id: id + 1, name })),
  ),
  'POST /agapi/com/getMyJoinForum': (call) => {
    // Site boards need membership here as well, while `toPostIn` lists them for everybody.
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
    // Everything on the front page is chosen from the posts this viewer may see, so hidden ones
    // don't surface as pinned posts or notices.
    const own = visiblePosts(viewOf(call)).filter((post) => post.board === board)
    // Only the first match is shown in full, and with no match `detail_top` is an empty list.
    // Posts pinned as 'top' appear as titles in the notices instead.
    const pinned = own.find((post) => isPinned(post, 'detail_top', call.now))
    const titles = own.filter((post) => isPinned(post, 'top', call.now))
    // Adds at most one news post to the notices, leaving out those already pinned there so that
    // none is listed twice.
    const news = own.filter((post) => post.kind === 'news' && !titles.includes(post)).slice(0, 1)
    // `flow` stays 1 except for the class named 图文, which gets 2.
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
        tab(101, '全部', 'all'),
        tab(102, '热门', 'hot'),
        ...boardClasses.slice(1).map(({ id, name }) => tab(id, name, 'class', name === '图文' ? 2 : 1)),
        tab(103, '精华', 'essence'),
        tab(104, '视频', 'video'),
      ],
    }
  }),
  'POST /agapi/com/forumInfo': open((call) => boardRecord(boardOf(call), viewOf(call))),
  'POST /agapi/com/getForumSet': open((call) => boardRecord(boardOf(call), viewOf(call))),
  'POST /agapi/event/get_forum_event': open((call) => {
    const { name } = boardOf(call, 'forum_id')
    // The condition looks at the board and not at the event, so these two boards list all events
    // and any other board none.
    const found = events(call.world).filter(() => name === '组队约骑' || name === '摩旅')
    return rowsOfPage(found, call.data).map((event) => eventRecord(event, viewOf(call)))
  }),

  'POST /agapi/com/transferForum'(call) {
    // The post is resolved first, then the target board, and the assignment comes last. If either
    // lookup refuses, the post stays where it was.
    managedPost(call, 'tid').board = boardOf(call, 'id')
    return { info: '移帖成功' }
  },
  'POST /agapi/com/isForumAdmin': open((call) => {
    // Uses a plain search instead of `boardOf`, so an unknown id reaches `moderates` as undefined
    // rather than being refused here.
    const board = boards(call.world).find(({ id }) => id === Number(call.data.fid))
    const forum_admin = bit(moderates(viewOf(call).viewer, board))
    return { forum_admin, forum_super_admin: 0, is_admin: 0, channel_admin: 0 }
  }),
})

export const examples: Examples = {
  'packageA/forum-detail/normal': [
    { query: { fid: 348 } },
    { name: 'two columns', query: { fid: 345 }, taps: ['图文'] },
    { name: 'without posts', query: { fid: 901 } },
  ],
  'packageA/forum-detail/index': [
    { query: { fid: 345 } },
    { name: 'restricted', query: { fid: 357 } },
    { name: 'a subscription', query: { fid: 358 } },
    {
      name: 'a subscriber',
      query: { fid: 358 },
      // Adds the rider to the members directly, so the same board as in the example before is
      // opened by someone who has joined.
      prepare: ({ world, rider }) => boardOf({ world, data: { fid: 358 } }).members.add(rider.userId),
    },
  ],
}
