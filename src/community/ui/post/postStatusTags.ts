/*
 * Decides which chip and which status a post shows, and holds their labels and colours.
 * `getStatus` compares a record's times with the present and picks from `phases`; `markOf` weighs
 * a post's flags against the site's settings and returns a key of `chips`, which `typeColor` can
 * turn into a look. Labels are looked up at each access, so the shared objects can stay the same
 * when the language changes.
 */
import { given } from '@/kit/fields'
import { presentTime } from '@/kit/presentTime'
import { readServiceTime } from '@/kit/serviceTime'
import { t } from '@/kit/text'
import type { PostListEntry } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { isViewer } from '../viewer'

/** The look of a chip. Its colours tell the kinds apart. */
export interface ChipStyle {
  readonly tag: string
  bg: string
  color: string
}

export interface PostStatus {
  readonly title: string
  bg: string
  color: string
}

const WHITE = '#ffffff'
const GREY = 'rgba(0,0,0,0.45)'

/** The labels are getters, so that they follow the language. */
const chip = (name: string, bg: string, color: string): ChipStyle => ({
  // An empty name gives an empty label without looking up a text, as for `default` and `at`.
  get tag() {
    return name && t(`tag.${name}`)
  },
  bg,
  color,
})

const status = (name: string, bg: string, color: string): PostStatus => ({
  get title() {
    return t(`status.${name}`)
  },
  bg,
  color,
})

const [green, orange, blue] = ['rgb(238,249,232)', 'var(--accent-soft)', 'rgb(237,243,254)']

/**
 * Number keys are the values of a post's `type`. The named marks are what `markOf` answers with,
 * so its return type follows the keys here.
 */
const chips = {
  12: chip('question', green, 'var(--success-text)'),
  11: chip('questionnaire', orange, 'var(--accent)'),
  13: chip('activity', blue, 'var(--info)'),
  pay: Object.assign(chip('pay', 'var(--accent)', WHITE), {
    /** Shown at the end of a paid text's free preview. */
    title: {
      // `Object.assign` would read a getter directly on its source once and keep the value. Nested
      // in `title`, which is copied by reference, this one stays live.
      get start() {
        return t('tag.payToRead')
      },
      start_color: '#BFBFBF',
    },
  }),
  default: chip('', '#F3F3F3', GREY),
  at: chip('', 'rgba(51,127,255,0.10)', '#337FFF'),
  hot: chip('hot', '#ffeded', '#FF4D4F'),
  essence: chip('essence', '#fef6e7', '#FAAD14'),
  audit: chip('audit', '#F3F3F3', GREY),
  recommend: chip('recommend', orange, 'var(--accent)'),
  new: chip('new', green, 'var(--success-text)'),
  top: chip('top', blue, 'var(--info)'),
  column: chip('column', '#337fff', WHITE),
}

const phases = {
  question: {
    start: status('questionOpen', green, 'var(--success-text)'),
    end: status('questionSolved', green, 'var(--success-text)'),
  },
  questionnaire: {
    start: status('questionnaireOpen', orange, 'var(--accent)'),
    end: status('questionnaireOver', orange, 'var(--accent)'),
  },
  active: {
    unEnrollStart: status('enrolSoon', blue, '#BFBFBF'),
    enrollStart: status('enrolOpen', blue, 'var(--info)'),
    enrollEnd: status('enrolOver', blue, '#BFBFBF'),
    unStart: status('activitySoon', blue, '#BFBFBF'),
    start: status('activityOpen', blue, 'var(--info)'),
    end: status('activityOver', blue, '#BFBFBF'),
  },
}

/**
 * The spread is shallow: it copies references to the chips and phases, so their getters keep
 * working.
 */
export const typeObj = { ...chips, ...phases }

export function typeColor(key: number | string): ChipStyle | undefined {
  const known: Record<string, ChipStyle> = chips
  return known[key]
}

interface ActivityTimes {
  start_time?: string
  end_time?: string
  enroll_start_time?: string
  enroll_end_time?: string
}

type WithStatus = ActivityTimes & {
  type?: number
  event?: ActivityTimes
  question?: { end_time_show?: string }
  answer?: { show_answer_input?: boolean }
}

/** The status of a question, a questionnaire or an activity. Other posts have none. */
export function getStatus(record: WithStatus, kind = record.type): PostStatus | undefined {
  if (kind === 11) {
    // An end that can't be read as a time, such as '无限制', becomes NaN. The comparison is then
    // false and the questionnaire stays open.
    const isOver = presentTime() / 1000 > secondsOf(record.question?.end_time_show)
    return phases.questionnaire[isOver ? 'end' : 'start']
  }
  if (kind === 12) return phases.question[record.answer?.show_answer_input ? 'start' : 'end']
  // A record without `event` is taken for the activity itself, so both a post and a bare activity
  // can be passed.
  if (kind === 13 || kind === 0) return activeStatus(record.event ?? record)
  return undefined
}

/** Unix seconds. A missing or invalid time gives NaN, which fails every comparison. */
const secondsOf = (time?: string): number => (time ? readServiceTime(time) / 1000 : NaN)

function activeStatus(activity: ActivityTimes): PostStatus {
  const { active } = phases
  // Rounded to the nearest second: from half a second on, the next one already counts.
  const now = Math.round(presentTime() / 1000)
  const enrolEnd = secondsOf(activity.enroll_end_time)
  const start = secondsOf(activity.start_time)

  // The order of these checks matters, since enrolment comes before the activity's own times. If
  // it ends on 11 June and the activity started this morning, 10 June, the result is still
  // `enrollStart`.
  if (now < secondsOf(activity.enroll_start_time)) return active.unEnrollStart
  if (now <= enrolEnd) return active.enrollStart
  if (now > enrolEnd && now < start) return active.enrollEnd
  // Reached before the start only when the end of enrolment is missing or invalid, as NaN fails
  // both checks above.
  if (now < start) return active.unStart
  // Without a valid `end_time` the comparison fails, so an activity that has started counts as
  // over.
  return now < secondsOf(activity.end_time) ? active.start : active.end
}

type Marked = Partial<
  Pick<
    PostListEntry,
    'status' | 'qid' | 'index_top' | 'personal_top' | 'detail_top' | 'is_essence' | 'reply_count' | 'is_new'
  >
> & { user?: { uid?: string } }

/** Chooses the one chip for a post's header. `isIndex`: the list mixes posts from all boards. */
export function markOf(post: Marked, isIndex = false, hasTop = false): keyof typeof chips | undefined {
  const { recommend_icon, essence_icon, hot_icon, new_icon, threshold } = useInit().config.community
  const isPinned = post.index_top || post.personal_top
  // A threshold of 0 turns the mark off, where otherwise even a post without replies would reach
  // it. At 30, the 30th reply is enough.
  const isHot = threshold > 0 && (post.reply_count ?? 0) >= threshold

  // The checks run from the strongest mark to the weakest and the first match wins. This one shows
  // only to the post's own author, and not in a list that mixes boards.
  if (!isIndex && post.status === 2 && !post.qid && isViewer(post.user?.uid)) return 'audit'
  if ((isIndex || hasTop) && isPinned) return 'top'
  // A mark whose icon isn't set in the site's settings is passed over, and the next one gets its
  // chance.
  if (!isIndex && post.detail_top && given(recommend_icon)) return 'recommend'
  if (post.is_essence && given(essence_icon)) return 'essence'
  if (isHot && given(hot_icon)) return 'hot'
  return post.is_new && given(new_icon) ? 'new' : undefined
}

/**
 * These names differ from the chips' names: 11 is 'question' here but `questionnaire` there, and
 * 12 is 'answer' but `question`.
 */
const POST_TYPES: Record<string, string> = {
  1: 'post',
  2: 'weibo',
  6: 'video',
  11: 'question',
  12: 'answer',
  20: 'move',
}

/**
 * The name of a post's type in requests and URLs.
 * @public
 */
export function typeMap(id: number | string): string {
  // Types without an entry, such as 13, give an empty string.
  return POST_TYPES[id] ?? ''
}
