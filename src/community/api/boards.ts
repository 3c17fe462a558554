import { asRecord, asText } from '@/kit/data'
import { flag, given, number, record, records, text } from '@/kit/fields'
import { inTurn, type LoadOptions } from '@/kit/state'
import { dataOf, entriesOf, http, infoOf, pageOf, Refused, requestCache, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { announce, announced } from './changes'
import { getUserInfo } from './members'
import { placedOrder } from './placedOrders'
import { readEvent } from './records/event'
import {
  type ForumJoinOffer,
  readDirectoryEntry,
  readForum,
  readForumGroup,
  readJoinOffer,
} from './records/forum'
import { id } from './records/kinds'
import { readPost } from './records/post'
import { checkPost, renewPost } from './posts'

// Boards: where they are found, what they hold, and joining them.

/** All boards to publish in; the first group holds those that the member uses most. */
export const getForumSend = () => http.post('/agapi/com/forumSend').then(rowsOf(readForumGroup))

/** All boards for a picker, with their sub-boards. */
export const getForumSelectList = () => http.get('/agapi/com/forumSend').then(rowsOf(readForumGroup))

/** The directory of boards. `is_official` is 1 for the community's own, 2 for those that members have founded. */
export const getForumListOne = ({ is_official }: { is_official: Id }) =>
  http.get('/agapi/com/forumListOne', { is_official }).then(rowsOf(readForumGroup))

/**
 * The boards under one heading of the directory.
 * @public
 */
export const getForumListTwo = ({ id }: { id: Id }) =>
  http.get('/agapi/com/forumListTwo', { id }).then(rowsOf(readDirectoryEntry))

export interface ForumSearch extends PageQuery {
  forum_type: 'official' | 'user'
  search_forum: string
}

export const getAllForumList = ({ forum_type, page, row, search_forum }: ForumSearch) =>
  http
    .get('/agapi/com/allForumListPc', { pid: 0, type: 'join', forum_type, page, row, search_forum })
    .then(pageOf(readDirectoryEntry))

const partitions = rowsOf(record({ id: text, name: siteWord }))

/** The partitions that members can found a board in. */
export const getSubareaForum = ({ open, is_official }: { open: Id; is_official: Id }) =>
  http.get('/agapi/com/subareaForumPc', { open, is_official }).then(partitions)

/** @public */
export const getForumSortList = () => http.get('/agapi/com/forumSortList').then(partitions)

const JOINED_PAGE_SIZE = 9

/** The boards that the member has joined. A deleted one comes as an empty entry, which still counts towards its page. */
export const getMyJoinForum = ({ page }: { page: number }) =>
  http.post('/agapi/com/getMyJoinForum', { page }).then((reply) => ({
    rows: rowsOf(readDirectoryEntry)(reply),
    hasNextPage: entriesOf(String)(reply).length >= JOINED_PAGE_SIZE,
  }))

const boardClass = record({ id: text, name: siteWord, is_anonymous: flag, is_anonymous_choose: flag })
/** A category of posts within a board. */
export type BoardClass = ReturnType<typeof boardClass>

export const getForumClassList = (fid: Id) =>
  http.post('/agapi/com/forumClassList', { fid }).then(rowsOf(boardClass))

const tab = records({
  id: text,
  name: siteWord,
  /** "all" shows every post. */
  type: text,
  /** 2: in two columns. */
  information_flow_show: number,
})

const readForumDetail = dataOf(({ forum, detail_top, notice, thread }) => ({
  forum: readForum(forum),
  /** The post that is pinned above the list. */
  detail_top: asRecord(detail_top).id ? readPost(detail_top) : undefined,
  notice: records({ id: text, tid: id, title: text })(notice),
  thread: tab(thread),
}))

/** Names a waiting application to join a board. A moderator decides, so only a new reading tells that the member is in. */
const applicationTo = (fid: Id): string => `joinApplication${fid}`
export const noteApplication = (fid: Id): void => requestCache.put(applicationTo(fid), true)

/** A board with its tabs. Cached for an hour, or until the member joins or leaves it. */
export async function getForumDetail(fid: Id, options?: LoadOptions) {
  const hasApplied = Boolean(requestCache.get(applicationTo(fid)))
  const reply = await http.request({
    url: '/agapi/com/forumIndex',
    method: 'POST',
    data: { fid },
    cache: { cacheTime: 3600, uni: fid },
    ...options,
    ...(hasApplied && { fresh: true }),
  })
  const detail = readForumDetail(reply)
  if (hasApplied && detail.forum.is_member) {
    requestCache.remove(applicationTo(fid))
    announce('membershipChanged', String(fid), true)
  }
  return detail
}

/** @public */
export const GetforumInfo = ({ fid }: { fid: Id }) =>
  http.post('/agapi/com/forumInfo', { fid }).then(dataOf(readForum))

/** How many activities a board's header shows. Only these are cached, or the whole list would show there. */
export const HEADER_ACTIVITIES = 2

/** The newest activities of a board. */
export const getForumEvent = (
  { forum_id, page, limit }: { forum_id: Id; page: number; limit: number },
  options?: LoadOptions,
) =>
  http
    .request({
      url: '/agapi/event/get_forum_event',
      method: 'POST',
      data: { forum_id, page, limit },
      cache: limit === HEADER_ACTIVITIES ? { cacheTime: 3600, uni: forum_id } : undefined,
      ...options,
    })
    .then(rowsOf(readEvent))

/** The back-end says this after joining and after leaving alike. */
export const PLAIN_SUCCESS = '操作成功'

async function isMemberOf(fid: string): Promise<boolean | undefined> {
  try {
    // Without a valid session the board would be that for guests, who have joined nothing.
    const [{ forum }] = await Promise.all([getForumDetail(fid, { fresh: true }), getUserInfo()])
    return forum.is_member
  } catch (reason) {
    if (reason instanceof Refused) return undefined
    throw reason
  }
}

async function changeMembership(fid: string, isMember: boolean) {
  const result = { info: siteWord(PLAIN_SUCCESS), needsApplication: false, audit_message: '' }
  // The request toggles, and the page may not know yet that the member has joined or left elsewhere.
  if ((await isMemberOf(fid)) !== isMember) {
    const reply = await http
      .change('/agapi/com/addToForum', { id: fid }, 'toggle')
      .finally(() => requestCache.forget(fid))
    const { audit, audit_message } = asRecord(reply.data.data)
    // The back-end may also ask for an application by refusing; its message is then the hint for the applicant.
    if (asText(audit) === '0')
      return { info: '', needsApplication: true, audit_message: asText(audit_message) }
    result.info = infoOf(reply)
  }
  announce('membershipChanged', fid, isMember)
  return result
}

/** Joins a board or leaves it. */
export const joinExitForum = (fid: string, isMember: boolean) =>
  inTurn(`membership:${fid}`, () => changeMembership(fid, isMember))

/** Applies to join a board that needs approval. */
export function joinBlock({ fid, reason }: { fid: Id; reason: string }): Promise<string> {
  noteApplication(fid)
  return http.change('/agapi/com/joinBlock', { fid, reason }, 'once').then(infoOf)
}

/** Boards with an order. It is paid elsewhere, so the next reading tells whether the member has joined. */
const ordered = new Set<string>()

/** On what terms the viewer may join a paid board; rejects for a free one. */
async function getIsNoForumUser(fid: string): Promise<ForumJoinOffer> {
  const offer = await http.post('/agapi/com/isNoForumUser', { fid }).then(dataOf(readJoinOffer))
  if (offer.is_user && ordered.delete(fid)) announce('membershipChanged', fid, true)
  return offer
}

/** Like `getIsNoForumUser`, but resolves with null for a free board. */
export const getJoinOffer = (fid: string) =>
  getIsNoForumUser(fid).catch((reason: unknown) => {
    if (reason instanceof Refused) return null
    throw reason
  })

/** What joining a paid board costs now; rejects when nothing can be ordered. */
export const forumconfirmorder = (fid: Id) =>
  http
    .post('/agapi/com/forumConfirmOrder', { fid })
    .then(dataOf(record({ order_key: text, pay_type: record({ flag: record({ flag: text }) }) })))

interface NewBoardOrder {
  /** The encrypted `order_key`. */
  midkey: string
  fid: Id
  system: string
  /** The price that the page has shown; refused if it has changed. */
  payPrice: Id
}

export function forumcreateorder(order: NewBoardOrder): Promise<string> {
  ordered.add(String(order.fid))
  requestCache.forget(String(order.fid))
  return http
    .change('/agapi/com/forumCreateOrder', order, { once: { fid: order.fid, payPrice: order.payPrice } })
    .then(placedOrder(({ order_id }) => asText(order_id)))
}

/** Pays with points; `flag` names their kind. */
export const forumpayorder = (order: { order_id: Id; paytype: string; flag: string }) =>
  http.change('/agapi/com/forumPayOrder', order, 'once').then(infoOf)

const rights = record({ forum_admin: flag, forum_super_admin: flag, is_admin: flag, channel_admin: flag })
export type BoardRights = ReturnType<typeof rights>

export const isForumAdmin = ({ fid }: { fid: Id }) =>
  http.post('/agapi/com/isForumAdmin', { fid }).then(dataOf(rights))

/** The boards that a post can be moved to. */
export const getTransferFid = ({ tid }: { tid: Id }) =>
  http.post('/agapi/com/getTransferFid', { tid }).then(rowsOf(readForumGroup))

export async function transferForum({ id, tid }: { id: Id; tid: Id }): Promise<string> {
  const request = http
    .change('/agapi/com/transferForum', { id, tid }, 'once')
    .then(infoOf)
    .catch(checkPost(tid))
  const info = await announced(request, 'refreshlist')
  await renewPost(tid)
  return info
}

/**
 * A board's settings.
 * @public
 */
export const getForumSet = ({ fid }: { fid: Id }) =>
  http
    .post('/agapi/com/getForumSet', { fid })
    .then(dataOf(record({ is_anonymous: flag, attribute: number, pay_forum_open: given })))
