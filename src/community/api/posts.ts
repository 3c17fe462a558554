import { bus } from '@/kit/bus'
import { asFlag, asNumber, asText, type DataRecord } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { afterRefusal, type LoadOptions } from '@/kit/state'
import { onAppShow } from '@/kit/system'
import {
  dataOf,
  http,
  infoOf,
  needsLogin,
  pageOf,
  Refused,
  requestCache,
  rowsOf,
} from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery, Switch } from './arguments'
import { announce, announced } from './changes'
import { placedOrder } from './placedOrders'
import { pictures } from './records/kinds'
import { readPost, readPostDetail, readSentFields } from './records/post'

// Reading posts, and what readers and authors do with them.

/** Posts with an order. It is paid in many places, also outside the app, so the next reading tells whether it was. */
const ordered = new Set<string>()

const tellFields = (data: DataRecord) => announce('postChanged', asText(data.id), readSentFields(data))

/** Undefined when the post was deleted, which lists that still show it learn, too. */
export const getThreadInfo = (id: Id) =>
  http.post('/agapi/com/threadInfo', { id }).then(
    dataOf((data) => {
      if (!data.id) {
        announce('postRemoved', String(id))
        return undefined
      }
      const post = readPostDetail(data)
      if (!post.need_pay && ordered.delete(post.id)) tellFields(data)
      return post
    }),
  )

/** For the `catch` of a post's change: lists drop the post if it was deleted elsewhere. */
export const checkPost = (id: Id) => afterRefusal(() => getThreadInfo(id).catch(() => {}))

/**
 * Asks for a post that has changed in more than the viewer's page can know, and tells every open list. `pick` leaves out
 * what the change doesn't touch: the viewer may have tapped it since this was asked for.
 */
export async function renewPost(id: Id, pick = (data: DataRecord) => data): Promise<void> {
  requestCache.forget(String(id))
  await http
    .post('/agapi/com/threadInfo', { id })
    .then(
      dataOf((data) => (data.id ? tellFields({ id, ...pick(data) }) : announce('postRemoved', String(id)))),
    )
    .catch(() => {})
}

/** An unpublished post, visible only to its author. */
export const getThreadInfoDraft = (id: Id) =>
  http.post('/agapi/com/threadInfoDraft', { id }).then(dataOf(readPostDetail))

/** Related posts. */
export const getThreadRecommend = ({ id }: { id: Id }, options?: LoadOptions) =>
  http
    .request({
      url: '/agapi/common/getThreadRecommend',
      method: 'POST',
      data: { id },
      cache: { cacheTime: 7200, uni: id },
      ...options,
    })
    .then(rowsOf(readPost))

export interface BoardPostsQuery extends PageQuery {
  fid: Id
  /** The kind of the tab that is shown, and its id. */
  type: string
  tid?: Id
  order?: string
}

/** A board's posts. The first page of the "all" tab is cached. */
export const getForumPostList = (
  { fid, type, tid, row, page, order }: BoardPostsQuery,
  options?: LoadOptions,
) =>
  http
    .request({
      url: '/agapi/com/forumPostList',
      method: 'POST',
      data: { fid, type, tid, row, page, order },
      list: page === 1 && type === 'all' && order !== 'reply_time' ? `forumPostList${fid}` : undefined,
      ...options,
    })
    .then(rowsOf(readPost))

/** A board's featured posts, such as "get_essence". */
export const getThreadList = ({ fid, need, page, row }: PageQuery & { fid: Id; need: string }) =>
  http.post('/agapi/com/threadList', { fid, need, page, row }).then(rowsOf(readPost))

export const getindexPostList = ({ page, row }: PageQuery) =>
  http.post('/agapi/com/indexPostList', { page, row }).then(rowsOf(readPost))

/** "all", or the kind: "post", "weibo", "video", "news", "question", "answer". */
export const getMyPostList = ({ uid, page, type }: { uid: Id; page: number; type?: string }) =>
  http.post('/agapi/user/getMyPostList', { uid, page, type }).then(pageOf(readPost))

/** The member's collection; `type` as in `getMyPostList`. */
export const getMyCollectList = ({ page, type }: { page: number; type: string }) =>
  http.post('/agapi/user/getMyCollectList', { page, type }).then(pageOf(readPost))

/**
 * The member's reading history.
 * @public
 */
export const getHistory = ({ page, row }: PageQuery) =>
  http.post('/agapi/user/getHistory', { page, row }).then(rowsOf(readPost))

export const userBrowsingHistory = ({ tid, uid, fid, t_uid }: { tid: Id; uid: Id; fid: Id; t_uid: Id }) =>
  http.post('/agapi/common/userBrowsingHistory', { tid, uid, fid, t_uid }).then(infoOf)

/** @public */
export const addViewOne = (id: Id) => http.post('/agapi/com/addViewOne', { id }).then(infoOf)
/** @public */
export const postShareCount = (id: Id) => http.post('/agapi/com/postShareCount', { id }).then(infoOf)

// The back-end only toggles likes. `isOn` is what the toggle leads to.

const doSupport = (model: 'thread' | 'reply' | 'event', row: Id) =>
  http.change('/agapi/common/doSupport', { model, row }, 'toggle').then(
    dataOf(({ info, support_count }) => ({
      info: siteWord(info),
      support_count: support_count === undefined ? undefined : asNumber(support_count),
    })),
  )

export const likePost = ({ id, post_id }: { id: string; post_id: string }, isOn: boolean) =>
  announced(doSupport('thread', post_id), 'postChanged', id, { is_support: isOn }).catch(checkPost(id))

export const likeComment = (id: string, isOn: boolean) =>
  announced(doSupport('reply', id), 'commentChanged', id, { is_support: isOn })

export const likeActivity = (id: string, isOn: boolean) =>
  announced(doSupport('event', id), 'activityChanged', id, { is_support: isOn })

export async function collectPost(id: string, isOn: boolean): Promise<string> {
  const request = http
    .change(`/agapi/common/${isOn ? 'collect' : 'delCollect'}`, { tid: id }, 'harmless')
    .then(infoOf)
  const isDone = async () => (await getThreadInfo(id))?.is_collect === isOn
  // The back-end refuses to collect a post twice.
  const outcome = request.catch(async (reason: unknown) => {
    if (reason instanceof Refused && !needsLogin(reason) && (await isDone())) return ''
    throw reason
  })
  return announced(outcome, 'postChanged', id, { is_collect: isOn })
}

export function deletePostApi({ id }: { id: Id }): Promise<string> {
  const leaveInDoubt = () => announce('postInDoubt', String(id))
  addEventListener('pagehide', leaveInDoubt)
  const request = http.change('/agapi/com/deletePost', { id }, 'once').then(infoOf).catch(checkPost(id))
  return announced(request, 'postRemoved', String(id)).finally(() =>
    removeEventListener('pagehide', leaveInDoubt),
  )
}

// By the time that this document next shows, the back-end knows.
bus.on('postInDoubt', (id) => {
  const stop = onAppShow(() => {
    stop()
    getThreadInfo(id).catch(() => {})
  })
})

/** Pins a post on its author's own page. */
export async function topHomePage({ tid, top }: { tid: Id; top: Switch }): Promise<string> {
  const request = http
    .change('/agapi/com/setPersonalTop', { tid, top }, 'harmless')
    .then(infoOf)
    .catch(checkPost(tid))
  const info = await announced(request, 'postChanged', String(tid), { personal_top: top === 1 })
  announce('refreshlist', '')
  return info
}

/**
 * Pins a post in its board.
 * @public
 */
export const top_post = ({ tid, top }: { tid: Id; top: Switch }) =>
  http.change('/agapi/com/setTop', { tid, top }, 'harmless').then(infoOf)

export type CommentSwitch = 'is_close_comment' | 'is_support_reply_nameless'

/** Whether the viewer may change the post's comment setting named in `field`. */
export const threadInfoCommentPower = ({ tid, field }: { tid: Id; field: CommentSwitch }) =>
  http
    .post('/agapi/com/threadInfoCommentPower', { tid, field })
    .then((reply) => (infoOf(reply), asFlag(reply.data.data)))

export const commentSectionOpenClose = (change: { tid: Id; field: CommentSwitch; value: Switch }) => {
  const { tid, field, value } = change
  const request = http
    .change('/agapi/com/commentSectionOpenClose', { tid, field, value }, 'harmless')
    .then(infoOf)
    .catch(checkPost(tid))
  return announced(request, 'postChanged', String(tid), { [field]: value === 1 })
}

const poster = record({
  type: text,
  is_weibo: asFlag,
  title: text,
  /** HTML. */
  content: text,
  cover: text,
  image: pictures,
  video_cover: text,
  user: record({ avatar_64: text, nickname: text }),
  share_background: text,
  /** The picture of a QR code that links to it. */
  sum_code: text,
  // Only for a board.
  background: text,
  logo: text,
  name: text,
  summary: text,
  post_count: text,
  member_count: text,
  essence_count: text,
})
export type ShareContent = ReturnType<typeof poster>

/** What the poster of a post or a board shows. */
export const getShareContent = ({ id, type }: { id: Id; type: 'thread' | 'forum' }) =>
  http.get('/agapi/com/getShareContent', { id, type }).then(dataOf(poster))

/**
 * The texts and the picture of a shared link.
 * @public
 */
export const shareConfig = (id: Id) =>
  http
    .post('/agapi/com/shareConfig', { id })
    .then(dataOf(record({ title: text, desc: text, link: text, imgUrl: text })))

/** The preset amounts for a tip. */
export const getTipAmounts = () =>
  http.get('/agapi/user/getRewardPrice').then(rowsOf(({ num }) => asText(num)))

/** Starts a tip; resolves with its order. */
export const reward = ({ amount, thread_id }: { amount: Id; thread_id: Id }) =>
  http
    .change('/agapi/user/reward', { amount, thread_id }, 'once')
    .then(placedOrder(({ order_id }) => asText(order_id)))
    .catch(checkPost(thread_id))

/** Creates the order for a post's paid content. Refused if `payPrice` is no longer the price. */
export function createPayOrder(order: { tid: Id; payPrice: Id }): Promise<string> {
  ordered.add(String(order.tid))
  requestCache.forget(String(order.tid))
  return http
    .change('/agapi/com/createPayOrder', order, 'once')
    .then(placedOrder(({ order_id }) => asText(order_id)))
}

/**
 * How many comments a post has now.
 * @public
 */
export const threadPostCount = (id: Id) =>
  http.post('/agapi/com/threadPostCount', { id }).then(dataOf(({ count }) => asNumber(count)))
