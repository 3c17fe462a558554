/*
 * Serves the home screen: icon grids, channel tabs, pinned posts, channel feeds, followed members,
 * joined boards and news. Nearly all post lists start from `visiblePosts` for the current viewer,
 * are narrowed by kind, channel, board or author, then cut to a page and turned into records.
 * Filtering comes before paging, so that pages stay full and `has_more` can be worked out from the
 * whole list. Most routes are open to guests, for whom the viewer may be undefined.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { boards } from '../world/community/boards'
import { carries, channels, pushes, tabsOf } from '../world/community/channels'
import { countClick } from '../world/community/clicks'
import { events } from '../world/community/events'
import { members, userRecord } from '../world/community/members'
import { isPinned, type Post } from '../world/community/post'
import { postDetailRecord } from '../world/community/postDetails'
import { eventPostRecord, postRecord } from '../world/community/postRecords'
import { boardRecord, viewOf } from '../world/community/records'
import { visiblePosts } from '../world/community/rights'
import { SAMPLE } from '../world/community/samplePosts'
import { hotSearches } from '../world/community/searches'
import { DAY, timeText } from '../world/time'
import { readablePost } from './posts'

const grid: [name: string, icon: string, url: string][] = [
  ['版块', 'speech-balloon', '/pages/forum-page/classify-first'],
  ['签到', 'calendar', '/user/sign-in/sign-in'],
  ['活动', 'party-popper', '/packageC/activity/index'],
  ['排行榜', 'trophy', '/packageA/ranking/index'],
  ['商城', 'shopping-bags', '/pages/mix-mall/index/index'],
  ['课堂', 'books', '/pages/mix-mall/index/knowledge'],
]

/**
 * Channels whose feed is sent with `information_flow_show` 2; the others get 1.
 */
const WATERFALL_IDS = [14, 18]

const MALL_POSITION = 3
const mallGrid: typeof grid = [
  ['限时秒杀', 'high-voltage', '/packageB/seckill/list'],
  ['拼团', 'handshake', '/packageB/group/list'],
  ['领券中心', 'admission-tickets', '/packageB/coupon-page/coupon'],
  ['会员中心', 'crown', '/packageB/member/member-center'],
  ['我的订单', 'package', '/packageB/order/order'],
  ['我的优惠券', 'ticket', '/packageB/coupon-page/mycoupon'],
  ['精品推荐', 'glowing-star', '/packageB/bastList/bastList'],
  ['超值盲盒', 'wrapped-gift', '/packageD/blind-box/index'],
  ['幸运夺宝', 'gem-stone', '/packageD/blind-box/lucky-gem'],
  ['今日时运', 'crystal-ball', '/packageD/blind-box/luck'],
  ['卡号兑换', 'credit-card', '/packageB/rcard/exchange'],
  ['积分换保养', 'wrench', '/packageC/points/column-list?id=2'],
  ['赚积分', 'clipboard', '/user/sign-in/task-center'],
]

const SCHOOL_POSITION = 5
const schoolGrid: typeof grid = [
  ['免费试读', 'open-book', '/packageC/columnsContentDetail/columnsContentDetail?id=1001'],
  ['我的书架', 'books', '/packageC/bookShelf/bookShelf'],
  ['领券中心', 'admission-tickets', '/packageC/coupon-page/coupon'],
  ['我的订单', 'receipt', '/packageC/columnsOrder/order'],
  ['专栏分类', 'card-index-dividers', '/packageC/columns/columns'],
  ['骑行技术', 'motorcycle', '/packageC/columns/columns-detail?sid=11'],
  ['分享赚', 'money-bag', '/packageC/RecommendList/RecommendList'],
]

/**
 * Keyed by the `position` a request sends. A position that isn't listed here gets the community
 * grid.
 */
const shopGrids: Record<number, typeof grid> = { [MALL_POSITION]: mallGrid, [SCHOOL_POSITION]: schoolGrid }

/**
 * Ids count from 1 while `sort` counts from 0, and both follow the order of the table. Moving a
 * row therefore changes the id that the page receives for it.
 */
const navigation = ({ origin, data }: Call) =>
  (shopGrids[asNumber(data.position)] ?? grid).map(([name, icon, url], place) => ({
    id: place + 1,
    name,
    icon: `${origin}/sandbox/pictures/portrait-${icon}.svg`,
    type: 1,
    sort: place,
    link_url: { url, target: '' },
  }))

const tabs = (call: Call) =>
  tabsOf(call.world, viewOf(call).viewer).map(({ id, sign, title }) => ({
    id,
    sign,
    title,
    recommend_open: id > 6 || id === 2 ? 1 : 0,
    recommend_first_open: 0,
  }))

const news = (call: Call) => visiblePosts(viewOf(call)).filter(({ kind }) => kind === 'news')

/**
 * Falls back to the first visible news post when nothing is pinned, and to an empty list when
 * there is no news either. The announcements on the home page start at the second news post, so
 * they don't repeat this fallback.
 */
const pinned = (call: Call) => {
  const named = visiblePosts(viewOf(call)).filter((post) => isPinned(post, 'index_top', call.now))
  return named.length ? named : news(call).slice(0, 1)
}

const records = (call: Call, found: Post[]) => found.map((post) => postRecord(post, viewOf(call)))

/**
 * Returns a list of one or none, so the caller can spread it without a check. It takes the first
 * event in stored order that hasn't started, which need not be the soonest.
 */
function eventPost(call: Call) {
  const event = events(call.world).find(({ start }) => start > call.now)
  return event ? [eventPostRecord(event, viewOf(call))] : []
}

/** A post that names no city matches every city. */
function isFrom({ place = '' }: Post, city: string): boolean {
  // A place counts as naming a city only if it contains 市. Asked for 杭州, a post from 杭州市 passes,
  // one from 成都市 doesn't, and one with no place passes.
  return !city || !place.includes('市') || place.includes(city)
}

/**
 * Builds the whole feed of a channel, unpaged: pushed posts first, then the ones the channel
 * carries by itself. An unknown channel id is refused.
 */
function channelPosts(call: Call, id: number) {
  const channel = channels.find((entry) => entry.id === id) ?? refuse(400, '频道不存在')
  // Channel 2 leaves the pinned posts out of its own part, since the home page receives them
  // separately as `index_top`.
  const top = id === 2 ? pinned(call) : []
  const visible = visiblePosts(viewOf(call))
  // A push counts only from its `shownAt` time and only if the viewer may see the post. The city
  // filter isn't applied to pushed posts.
  const pushed = pushes(call.world)
    .filter((push) => push.channel === channel && push.shownAt <= call.now && visible.includes(push.post))
    .map(({ post }) => post)
  const own = visible.filter(
    (post) => !top.includes(post) && isFrom(post, asText(call.data.city)) && carries(channel, post),
  )
  // A post that is both pushed and carried by the channel appears once, at its pushed place,
  // because a Set keeps the first insertion.
  return [...new Set([...pushed, ...own])]
}

export default answers({
  'GET /agapi/common/pageIndex': open((call) => ({
    hot_search: hotSearches(call.world).map((title) => ({ title })),
    nav: navigation(call),
    channel_list: tabs(call),
    index_top: records(call, pinned(call)),
    announce: news(call)
      .slice(1, 4)
      .map(({ id, title }) => ({ title, tid: id })),
  })),
  'GET /agapi/com/indexTop': open((call) => ({ index_top: records(call, pinned(call)) })),
  'GET /agapi/common/nav': open(navigation),
  'POST /agapi/Channel/getChannelDataList': open((call) => {
    const id = asNumber(call.data.channel_id)
    const found = channelPosts(call, id)
    const layout = {
      information_flow_show: WATERFALL_IDS.includes(id) ? 2 : 1,
      video_show_pattern: 2,
      video_animated_cover: 0,
    }
    if (asNumber(call.data.is_refresh)) {
      // The newest posts lead, so that an author finds what they have just published.
      const older = call.world.random(`refresh ${Math.floor(call.now / 1000)}`).shuffle(found.slice(2))
      // At most 20 posts: with 40 found, the first 2 stay in front and 18 of the other 38 follow
      // in shuffled order.
      const fresh = [...found.slice(0, 2), ...older.slice(0, 18)]
      return { rand_thread_list: records(call, fresh), thread_list: [], has_more: 0, ...layout }
    }
    const page = asNumber(call.data.page, 1)
    // Typed as plain objects because an event record may be inserted among the post records.
    const list: object[] = records(call, rowsOfPage(found, { page }))
    // The event goes in after the fourth post, on the first page of channel 2 only. On a shorter
    // list `splice` puts it at the end.
    if (id === 2 && page === 1) list.splice(4, 0, ...eventPost(call))
    // The 10 must agree with the page size of `rowsOfPage`. With 25 posts, page 2 gives 20 < 25
    // and so 1, page 3 gives 30 and so 0. The inserted event isn't counted.
    return { thread_list: list, rand_thread_list: [], has_more: page * 10 < found.length ? 1 : 0, ...layout }
  }),
  'POST /agapi/com/indexThread': open((call) => {
    const { viewer } = viewOf(call)
    if (call.data.type === 'follow') {
      // A guest has no `follows`, so the test yields undefined and the list stays empty.
      const followed = members(call.world).all.filter(({ uid }) => viewer?.follows.has(uid))
      // Nameless posts are left out, as listing them among followed authors would reveal who wrote
      // them. `isNew` searches the same list, so such a post doesn't mark its author as active
      // either.
      const found = visiblePosts(viewOf(call)).filter(
        ({ author, isNameless }) => followed.includes(author) && !isNameless,
      )
      const isNew = (uid: string) =>
        found.some(({ author, time }) => author.uid === uid && time > call.now - 2 * DAY)
      const user = followed.map((member) => ({
        ...userRecord(member, call.origin, viewer),
        exist_new_thread: isNew(member.uid) ? 1 : 0,
      }))
      return { user: { user, post: records(call, rowsOfPage(found, call.data)) } }
    }
    // Stays empty for a guest, who then sees the boards under `others`.
    const joined = boards(call.world).filter((board) => viewer && board.members.has(viewer.uid))
    const others = boards(call.world).filter((board) => !joined.includes(board))
    // Without a joined board, all visible posts qualify. With one, posts that belong to no board
    // drop out.
    const found = visiblePosts(viewOf(call)).filter(
      ({ board }) => !joined.length || (board && joined.includes(board)),
    )
    const rows = (list: typeof joined) => list.map((board) => boardRecord(board, viewOf(call)))
    return {
      forum: {
        forum_follow: { list: rows(joined) },
        forum_list: rows(others.slice(0, 6)),
        thread_list: records(call, rowsOfPage(found, call.data)),
      },
    }
  }),
  'POST /agapi/com/newsList': open((call) => records(call, rowsOfPage(news(call), call.data))),
  'POST /agapi/com/newsDetail': open((call) => postDetailRecord(readablePost(call), viewOf(call))),
  'POST /agapi/com/announce': open((call) =>
    rowsOfPage(news(call), call.data).map(({ id, title, time }) => ({
      id,
      tid: id,
      title,
      create_time: timeText(time),
    })),
  ),
  'POST /agapi/common/clickNav': open(({ world, data }) => countClick(world, 'grid entry', data.id)),
})

export const examples: Examples = {
  'pages/index/index': [{}, { name: 'as a guest', guest: true }],
  'packageC/immersive-browse/immersive-browse': [
    { query: { id: SAMPLE.video, channelId: 18 } },
    { name: 'shared with a guest', query: { id: SAMPLE.video, isShare: 1 }, guest: true },
  ],
}
