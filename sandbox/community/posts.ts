/*
 * Serves posts as lists, details, histories and counters, and lets authors and moderators change
 * them. A request for one post mostly starts at postOf, and readablePost, managedPost and ownPost
 * add stricter checks on top. Lists start from posts chosen by the rights functions or the whole
 * store, are filtered and sorted, and end in listed, which pages them before it builds records for
 * the viewer. Counters, marks and comment switches are written straight to the shared post
 * objects, so later requests see them.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall, type Situations } from '../frame'
import { rowsOfPage } from '../paging'
import { isBountyContested } from '../world/community/bounties'
import { countClick } from '../world/community/clicks'
import { events } from '../world/community/events'
import type { Post } from '../world/community/post'
import { postDetailRecord } from '../world/community/postDetails'
import { eventPostRecord, postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { viewOf } from '../world/community/records'
import {
  collectedPosts,
  isInAudience,
  mayManage,
  mustRead,
  postsBy,
  visiblePosts,
} from '../world/community/rights'
import { part } from '../world/world'

/**
 * The request's names do not line up with the stored kinds: question selects polls, while answer
 * selects questions.
 */
const kinds: Record<string, Post['kind']> = {
  post: 'article',
  weibo: 'short',
  video: 'video',
  news: 'news',
  question: 'poll',
  answer: 'question',
}

export function postOf({ world, data }: Pick<Call, 'world' | 'data'>, field = 'id'): Post {
  return posts(world).byId(data[field]) ?? refuse(400, '内容不存在或已被删除')
}

export function readablePost(call: Call, field?: string): Post {
  const post = postOf(call, field)
  mustRead(viewOf(call).viewer, post)
  return post
}

/** Refuses all but its author and the moderators of its board. */
export function managedPost(call: RiderCall, field?: string): Post {
  const post = postOf(call, field)
  return mayManage(viewOf(call).viewer, post) ? post : refuse(400, '没有权限')
}

/** The requested post. Refuses anyone but its author. */
function ownPost(call: RiderCall, field?: string): Post {
  const post = postOf(call, field)
  // Compares the member objects themselves and not their ids, so both must come from the same
  // members store.
  return post.author === viewOf(call).viewer ? post : refuse(400, '没有权限')
}

/** Posts that each rider has opened, the latest first. */
const histories = part(() => new Map<string, Post[]>())

const byPopularity = (one: Post, other: Post) => other.likes.count - one.likes.count

/**
 * Without comments this is the post's own time. A post of time 100 with comments at 120 and 110
 * gives 120.
 */
const lastReplyTime = ({ time, comments }: Post) => Math.max(time, ...comments.map((comment) => comment.time))

/** The id of one of `boardClasses`. A post whose author chose none is sorted by what it holds. */
const classOf = ({ classId, kind, pictures }: Post) =>
  classId || (kind === 'question' ? 3 : pictures.length ? 2 : 1)

function listed(call: Call, found: Post[]) {
  const view = viewOf(call)
  return rowsOfPage(found, call.data).map((post) => postRecord(post, view))
}

/**
 * A type that is no key of kinds filters nothing. Callers rely on this, as they also send values
 * such as hot or essence.
 */
export const ofKind = (found: Post[], type: unknown): Post[] => {
  const kind = kinds[asText(type)]
  return kind ? found.filter((post) => post.kind === kind) : found
}

export default answers({
  'POST /agapi/com/threadInfo': open((call) => {
    const post = posts(call.world).byId(call.data.id)
    // An unknown id is answered with null here, where postOf would refuse.
    if (!post) return null
    mustRead(viewOf(call).viewer, post)
    // Counted after the reading check, so a refused viewer adds nothing, and before the record is
    // built from the post.
    post.views++
    return postDetailRecord(post, viewOf(call))
  }),
  'POST /agapi/com/threadInfoDraft': (call) => postDetailRecord(ownPost(call), viewOf(call)),
  'POST /agapi/common/getThreadRecommend': open((call) => {
    const post = postOf(call)
    // The candidate decides what is compared. One with a topic must share the post's topic, even
    // on the same board; only one without a topic is matched by board.
    const near = visiblePosts(viewOf(call)).filter(
      (other) => other !== post && (other.topic ? other.topic === post.topic : other.board === post.board),
    )
    return near
      .sort(byPopularity)
      .slice(0, 6)
      .map((other) => postRecord(other, viewOf(call)))
  }),
  'POST /agapi/com/forumPostList': open((call) => {
    const { fid, type, tid, order } = call.data
    // The type is either a kind or a special list. essence and class are checked here and hot only
    // changes the order below; tid matters for class alone.
    const found = ofKind(visiblePosts(viewOf(call)), type).filter(
      (post) =>
        post.board?.id === Number(fid) &&
        (type !== 'essence' || post.marks.essence) &&
        (type !== 'class' || classOf(post) === Number(tid)),
    )
    const timeOf = order === 'reply_time' ? lastReplyTime : ({ time }: Post) => time
    // filter has made a new array, so sorting in place leaves the stored order alone. With hot the
    // requested order is ignored.
    return {
      list: listed(
        call,
        found.sort(type === 'hot' ? byPopularity : (one, other) => timeOf(other) - timeOf(one)),
      ),
    }
  }),
  'POST /agapi/com/threadList': open((call) => {
    const visible = visiblePosts(viewOf(call))
    // A paid board shows its featured posts to everybody, as a preview.
    const isTaste = (post: Post) => post.board?.price && isInAudience(undefined, post) && !post.isInReview
    // Searches all posts and not just the visible ones, since a preview post may be hidden from
    // this viewer. The undefined viewer in isTaste stands for a guest.
    const found = posts(call.world).all.filter(
      (post) =>
        post.board?.id === Number(call.data.fid) &&
        post.marks.essence &&
        (isTaste(post) || visible.includes(post)),
    )
    return { list: listed(call, found) }
  }),
  'POST /agapi/com/indexPostList': open((call) => {
    const view = viewOf(call)
    // One event at most follows the posts, on the first page only; otherwise it would return with
    // each page.
    const activities = asNumber(call.data.page, 1) === 1 ? events(call.world).slice(0, 1) : []
    return {
      list: [...listed(call, visiblePosts(view)), ...activities.map((event) => eventPostRecord(event, view))],
    }
  }),
  'POST /agapi/user/getMyPostList': open((call) => {
    const found = ofKind(postsBy(viewOf(call), call.data.uid), call.data.type)
    // Pinned posts count as 0 and the rest as 1. The sort is stable, so within each group the
    // earlier order stays.
    const pinnedFirst = found.sort(
      (one, other) => Number(!one.marks.personal) - Number(!other.marks.personal),
    )
    // The total is taken before paging, so it covers the whole filtered list.
    return { list: listed(call, pinnedFirst), totalCount: found.length }
  }),
  'POST /agapi/user/getMyCollectList': (call) => {
    const found = collectedPosts(viewOf(call))
    return { list: listed(call, ofKind(found, call.data.type)), count: found.length }
  },
  'POST /agapi/user/getHistory': (call) => ({
    list: listed(call, histories(call.world).get(call.rider.userId) ?? []),
  }),
  'POST /agapi/common/userBrowsingHistory': open((call) => {
    const { world, rider } = call
    const post = readablePost(call, 'tid')
    // A guest's request still goes through the reading check, but there is no rider to keep a
    // history for.
    if (!rider) return
    const read = histories(world).get(rider.userId) ?? []
    // A post that is opened again moves to the front and is not listed twice: opening C with [A,
    // B, C] kept gives [C, A, B].
    histories(world).set(rider.userId, [post, ...read.filter((other) => other !== post)])
  }),
  'POST /agapi/com/addViewOne': open((call) => void postOf(call).views++),
  'POST /agapi/com/postShareCount': open((call) => countClick(call.world, 'post share', postOf(call).id)),
  'POST /agapi/com/threadPostCount': open((call) => ({ count: postOf(call).comments.length })),

  'POST /agapi/com/deletePost'(call) {
    const post = managedPost(call)
    // Only the author is held back by a contested bounty. A moderator of the board who gets past
    // managedPost can still delete the question.
    if (post.author.uid === call.rider.userId && isBountyContested(post)) {
      return refuse(400, '该问题已有回答，采纳后才能删除')
    }
    posts(call.world).remove(post)
    return { info: '删除成功' }
  },
  'POST /agapi/com/setPersonalTop'(call) {
    // Any value other than 1 takes the pin away.
    ownPost(call, 'tid').marks.personal = asNumber(call.data.top) === 1
    return { info: '操作成功' }
  },
  'POST /agapi/com/setTop': () => refuse(400, '没有权限'),
  'POST /agapi/com/threadInfoCommentPower': open((call) =>
    mayManage(viewOf(call).viewer, postOf(call, 'tid')) ? 1 : 0,
  ),
  'POST /agapi/com/commentSectionOpenClose'(call) {
    const post = managedPost(call, 'tid')
    // A value of 1 turns comments on, even for the field is_close_comment. Any other field name
    // switches nameless comments.
    const isOn = Number(call.data.value) === 1
    if (call.data.field === 'is_close_comment') post.takesComments = isOn
    else post.takesNamelessComments = isOn
    return { info: '操作成功' }
  },
})

/**
 * Empties the shared array in place, so code that already holds it sees no posts either.
 */
export const situations: Situations = {
  'community without posts': (world) => void posts(world).all.splice(0),
}

export const examples: Examples = {
  'gallery/posts': [
    { name: 'board rows' },
    { name: 'feed rows', query: { tab: 1 } },
    { name: 'two columns', query: { tab: 2, all: 1 } },
  ],
}
