/*
 * Turns a post into the flat row that lists show and the post's own page extends.
 * `withoutPaidParts` comes first, so title, summary, pictures and files are all read from a copy
 * that lacks what the viewer hasn't paid for. Flags such as likes, ownership and payment depend on
 * the viewer, and pins and the "new" mark on the clock in the view. `eventPostRecord` makes the
 * same kind of row for an activity, from the hidden post that holds its comments.
 */
import { HOUR, timeText } from '../time'
import { bountyCoin, COINS } from './bounties'
import type { Event } from './events'
import { columns, goods } from './goods'
import { userRecord } from './members'
import { commentCount, isPinned, type Pin, type Post } from './post'
import { posts } from './posts'
import { questionnaireRecord, questionnaires } from './questionnaires'
import {
  bit,
  columnRecord,
  eventRecord,
  goodsRecord,
  logosOf,
  pictureRecord,
  sinceText,
  type View,
} from './records'
import { mustPay } from './rights'

/**
 * Articles and short posts share type 1; `is_weibo` tells them apart.
 */
const types = { article: 1, short: 1, news: 4, video: 6, poll: 11, question: 12 }
/**
 * Sample rides are numbered from 0, so post 8 shows ride 8 % 3 = 2.
 */
const VIDEOS = 3

/**
 * Has no picture, since its address needs the origin; `postRecord` adds one.
 */
export const anonymousUser = { uid: '', nickname: '匿名骑士' }

/** The post without what the viewer has yet to pay for. */
export function withoutPaidParts(post: Post, { viewer }: View): Post {
  // Returns the post itself when nothing is locked, and otherwise a shallow copy that shares its
  // likes, comments and buyers with the original. Treat the result as read-only.
  const { price, paragraphs, pictures, files } = post
  if (!price || !mustPay(viewer, post)) return post
  // Spreading splits by code points, so the cut can't halve an emoji's surrogate pair. Line breaks
  // count as letters: two paragraphs of 10 make 21, and 55 percent of that is 11, the first
  // paragraph and its break. `filter(Boolean)` below drops the empty paragraph this leaves, and
  // gives an empty list at 0 percent.
  const letters = [...paragraphs.join('\n')]
  const freeText = letters.slice(0, Math.floor((letters.length * price.freePercent) / 100)).join('')
  // The formatted body can hold both text and pictures, so locking either one drops it. Locked
  // pictures keep their number, which the row's layout depends on. Locked files keep their name
  // and size, but their empty path becomes an empty `url`.
  return {
    ...post,
    ...(price.coversText && { html: undefined, paragraphs: freeText.split('\n').filter(Boolean) }),
    ...(price.coversPictures && {
      html: undefined,
      pictures: pictures.map((_, place) => `scene-still:locked-${place}`),
    }),
    ...(price.coversFiles && { files: files.map((file) => ({ ...file, path: '' })) }),
  }
}

/**
 * Empty for a pin that is missing, over or endless. An endless pin still has its flag set in the
 * row, so a set flag with an empty time means "for good".
 */
function pinEnd(post: Post, pin: Pin, now: number): string {
  const end = post.pins[pin] ?? 0
  return end > now && Number.isFinite(end) ? timeText(end) : ''
}

/** A post as a row of a list. */
export function postRecord(whole: Post, view: View) {
  const post = withoutPaidParts(whole, view)
  const { origin, now, viewer } = view
  const { kind, author, board, topic, price, voice } = post
  // Without mentions this is the string "0", not an empty list.
  const mentioned = post.mentions.length ? post.mentions.map((member) => userRecord(member, origin)) : '0'
  const pictures = post.pictures.map((picture) => pictureRecord(picture, origin))
  const [cover] = pictures
  const isVideo = kind === 'video'
  const questionnaire = kind === 'poll' ? questionnaires(view.world).of(post) : undefined
  // Compares the objects, not the uids, so the viewer has to be the very `Member` that the post
  // holds. A guest is undefined and owns nothing.
  const isOwn = author === viewer
  // An article with one or two pictures uses the first as its cover; with more, the cover stays
  // empty and the row shows up to three. Five pictures give an `image_show_type` of 3, two give 4.
  // `post.cover` is spread after the defaults so that the author's choice wins, even an empty one:
  // with one picture that gives type 1. A nameless post hides its author in both `user` and
  // `author_uid`. Prices in money have two decimals, such as "5.00"; points and tokens are written
  // plainly, as "5".
  return {
    id: post.id,
    post_id: post.id + 500_000,
    type: types[kind],
    is_weibo: bit(kind === 'short'),
    fid: board?.id ?? 0,
    forum: board ? { id: board.id, name: board.name, ...logosOf(board, origin) } : [],
    topic: topic ? [topic.title] : [],
    oid: topic?.id ?? 0,
    qid: questionnaire?.id ?? 0,

    user: post.isNameless
      ? { ...anonymousUser, avatar_64: `${origin}/sandbox/pictures/portrait-ninja.svg` }
      : userRecord(author, origin, viewer),
    author_uid: post.isNameless ? '' : author.uid,
    nameless_id: post.isNameless ? post.id : 0,
    is_del_thread: bit(isOwn),
    send_time: sinceText(post.time, now),
    create_time: timeText(post.time),

    title: post.title,
    summary: post.paragraphs.join(kind === 'short' || isVideo ? '\n' : ' '),
    high_light: bit(post.marks.bold),
    cover: kind === 'short' || (kind === 'article' && pictures.length > 2) ? '' : (cover?.image ?? ''),
    cover_mode: kind === 'article' && pictures.length === 1 ? 'left_and_right' : 'big_cover',
    ...(post.cover && { cover: post.cover.path, cover_mode: post.cover.mode }),
    image: isVideo || !pictures.length ? '' : pictures,
    image_170_170: isVideo ? [] : pictures,
    image_112_112: isVideo ? [] : pictures,
    // The pictures in a list's row, or 4 if the cover stands for them. A writer may have chosen none.
    image_show_type: pictures.length > 2 || post.cover?.path === '' ? Math.min(pictures.length, 3) : 4,
    audio_url: voice ? new URL(voice.path, origin).href : '',
    audio_time: voice?.seconds ?? 0,
    video_id: isVideo ? (post.video?.id ?? String(post.id)) : '',
    video_url: isVideo ? origin + (post.video?.path ?? `/sandbox/videos/ride-${post.id % VIDEOS}.webm`) : '',
    video_cover: isVideo ? (cover?.image ?? '') : '',
    video_cover_pu: isVideo ? (cover?.image ?? '') : '',
    video_cover_size: [cover?.width ?? 0, cover?.height ?? 0],
    video_cover_pu_size: [cover?.width ?? 0, cover?.height ?? 0],
    animated_cover: '',
    file: post.files.map(({ path, ...file }) => ({ ...file, url: path && new URL(path, origin).href })),
    address: post.place ?? '',
    product_id: goods
      .filter(({ id }) => post.goods.includes(id))
      .map((entry) => [goodsRecord(entry, origin)]),
    column_id: columns
      .filter(({ id }) => post.columns.includes(id))
      .map((entry) => [columnRecord(entry, origin)]),
    at_user: '0',
    at_department: '0',
    at_attention_user: mentioned,

    question: questionnaire ? questionnaireRecord(questionnaire, view) : [],
    answer: {
      can_invite_answer: bit(kind === 'question' && isOwn),
      can_set_look: bit(isOwn && post.acceptedAnswer),
      show_answer_input: bit(kind === 'question' && !post.acceptedAnswer),
      award: {
        is_show: bit(post.award),
        award_type: COINS[bountyCoin(post)].name,
        award_score: post.award ?? 0,
      },
    },
    need_pay: bit(mustPay(viewer, post)),
    pay_set: {
      pay_type: price?.type ?? 0,
      pay_amount: price?.type ? String(price.amount) : (price?.amount ?? 0).toFixed(2),
      content_pay: bit(price?.coversText),
      file_pay: bit(price?.coversFiles),
      picture_pay: bit(price?.coversPictures),
      content_rate: price?.freePercent ?? 0,
    },

    status: post.isInReview ? 2 : 1,
    index_top: bit(isPinned(post, 'index_top', now)),
    is_top: bit(isPinned(post, 'top', now)),
    detail_top: bit(isPinned(post, 'detail_top', now)),
    index_top_end_time: pinEnd(post, 'index_top', now),
    top_end_time: pinEnd(post, 'top', now),
    detail_top_end_time: pinEnd(post, 'detail_top', now),
    personal_top: bit(post.marks.personal),
    is_recommend: bit(post.marks.recommended),
    is_essence: bit(post.marks.essence),
    is_new: bit(now - post.time < 2 * HOUR),
    is_close_comment: bit(post.takesComments),
    is_support_reply_nameless: bit(post.takesNamelessComments),
    is_support: bit(post.likes.has(viewer)),
    support_count: post.likes.count,
    is_collect: bit(post.collects.has(viewer)),
    collect_count: post.collects.count,
    reply_count: commentCount(post),
    view_count: post.views,
  }
}

/** An activity among the posts of a list. */
export function eventPostRecord(event: Event, view: View) {
  // The event's own cover and counts must come after the spread to replace those of the hidden
  // post. `reply_count` isn't replaced, so it counts the comments on that post.
  const record = eventRecord(event, view)
  const { cover, support, collect, view: views } = record
  return {
    ...postRecord(posts(view.world).about(event), view),
    type: 13,
    cover,
    image: [{ image: cover, width: 800, height: 600 }],
    support_count: support,
    collect_count: collect,
    view_count: views,
    event: record,
  }
}
