/*
 * Measures how far a member has come with each task and pays points for the finished ones.
 * Progress isn't stored: each look counts posts, likes, sign-ins and other records afresh, from
 * the start of the task's round where it has one. Only the settled rounds are remembered, by uid,
 * which keeps a round from paying twice. `showTasks` sets up that memory on a member's first
 * visit, and until then `payTasks` does nothing for them.
 */
import { dateText, DAY } from '../time'
import { part, type World } from '../world'
import { boards } from './boards'
import { events } from './events'
import { ledger, toCents } from './ledger'
import { type Member, members } from './members'
import { posts } from './posts'
import { signInsOf, startOfDay, startOfWeek } from './signIns'

const Kind = { daily: 1, weekly: 2, newcomer: 3, advanced: 4 }

interface Task {
  kind: number
  flag: string
  name: string
  hint: string
  icon: string
  url: string
  require: number
  points: number
  /** How often the member has done it since the task's current round began. */
  count(world: World, member: Member, since: number): number
}

const postsOf = (world: World, member: Member) => posts(world).all.filter(({ author }) => author === member)

/**
 * Puts replies beside the comments they answer, so that writing or liking a reply counts as much
 * for the tasks.
 */
const comments = (world: World) =>
  posts(world).all.flatMap((post) => post.comments.flatMap((comment) => [comment, ...comment.replies]))

const HOME = '/pages/index/index'
const PUBLISH = '/packageB/publish/publish-select'

const tasks: Task[] = [
  {
    kind: Kind.daily,
    flag: 'post',
    name: '发一条动态',
    hint: '说说今天的路',
    icon: 'memo',
    url: PUBLISH,
    require: 1,
    points: 10,
    count: (world, member, since) => postsOf(world, member).filter(({ time }) => time >= since).length,
  },
  {
    kind: Kind.daily,
    flag: 'comment',
    name: '写一条评论',
    hint: '和车友聊聊',
    icon: 'speech-balloon',
    url: HOME,
    require: 1,
    points: 5,
    count: (world, member, since) =>
      comments(world).filter(({ author, time }) => author === member && time >= since).length,
  },
  {
    kind: Kind.daily,
    flag: 'like',
    name: '点赞三次',
    hint: '给好内容一点回应',
    icon: 'thumbs-up',
    url: HOME,
    require: 3,
    points: 3,
    // Each post or comment counts once, by the time of this member's like and not by its own time,
    // so liking an old post today counts.
    count: (world, member, since) =>
      [...posts(world).all, ...comments(world)].filter(({ likes }) => likes.timeOf(member) >= since).length,
  },
  {
    kind: Kind.weekly,
    flag: 'sign',
    name: '本周签到五天',
    hint: '常来看看',
    icon: 'calendar',
    url: '/user/sign-in/sign-in',
    require: 5,
    points: 20,
    // Days are texts such as "2025-06-01", whose alphabetical order is also their order in time.
    count: (world, member, since) =>
      signInsOf(world, member).days.filter((day) => day >= dateText(since)).length,
  },
  {
    kind: Kind.weekly,
    flag: 'event',
    name: '报名一次活动',
    hint: '线下见面更亲切',
    icon: 'party-popper',
    url: '/packageC/activity/index',
    require: 1,
    points: 30,
    count: (world, member, since) =>
      events(world)
        .flatMap(({ enrolled }) => [...enrolled.values()])
        .filter((enrolment) => enrolment.member === member && enrolment.time >= since).length,
  },
  {
    kind: Kind.newcomer,
    flag: 'signature',
    name: '写下个性签名',
    hint: '让车友认识你',
    icon: 'clipboard',
    url: '/packageA/ucard/ucard-edit',
    require: 1,
    points: 10,
    // Looks at how things stand now and ignores `since`, as do the other newcomer and advanced
    // tasks.
    count: (_, { signature }) => (signature ? 1 : 0),
  },
  {
    kind: Kind.newcomer,
    flag: 'board',
    name: '加入一个版块',
    hint: '找到同好',
    icon: 'handshake',
    url: '/pages/forum-page/classify-first',
    require: 1,
    points: 10,
    count: (world, { uid }) => boards(world).filter((board) => board.members.has(uid)).length,
  },
  {
    kind: Kind.advanced,
    flag: 'fans',
    name: '获得二十位粉丝',
    hint: '好内容自有人追',
    icon: 'sparkling-heart',
    url: PUBLISH,
    require: 20,
    points: 50,
    count: (world, member) => members(world).fansOf(member).length,
  },
  {
    kind: Kind.advanced,
    flag: 'essence',
    name: '帖子被加精一次',
    hint: '写一篇值得收藏的攻略',
    icon: 'trophy',
    url: PUBLISH,
    require: 1,
    points: 100,
    count: (world, member) => postsOf(world, member).filter(({ marks }) => marks.essence).length,
  },
]

/** Pays points, and as much experience. */
export function earn(world: World, member: Member, points: number, info: string): void {
  // The ledger gets the points through `toCents`, while experience grows by the plain number.
  ledger(world).of(member.uid).credit('score', toCents(points), { type: 'income', info })
  member.exp += points
}

function progressOf(world: World, member: Member) {
  // The sample posts and comments don't count for daily tasks.
  const starts = {
    [Kind.daily]: Math.max(startOfDay(world.now), posts(world).openedAt),
    [Kind.weekly]: startOfWeek(world.now),
  }
  return tasks.map((task) => {
    // Newcomer and advanced tasks have no start and get 0, so a round such as "fans 0" keeps its
    // name for good and pays once. A daily or weekly round is named after its start, so a new day
    // or week makes a new round that can pay again.
    const since = starts[task.kind] ?? 0
    const explain = `${task.hint}，+${task.points} 积分`
    // `done` stops at `require`: five likes where three are asked show as 3.
    return {
      ...task,
      explain,
      done: Math.min(task.count(world, member, since), task.require),
      round: `${task.flag} ${since}`,
    }
  })
}

const finished = (world: World, member: Member) =>
  progressOf(world, member).filter(({ done, require }) => done >= require)

/** The task rounds that are settled and pay no more, by uid. A member joins in when they first open the tasks. */
const settled = part(() => new Map<string, Set<string>>())

/** Pays for what was finished since the last call: once a day, once a week or once for good. */
export function payTasks(world: World, member: Member): void {
  // Without a set it isn't known yet what the sample data had finished, so paying has to wait for
  // `showTasks`.
  const rounds = settled(world).get(member.uid)
  if (!rounds) return
  for (const { round, points, name } of finished(world, member)) {
    // A round stays in the set once paid. A member who falls below the goal and reaches it again
    // in the same round gets nothing more.
    if (!rounds.has(round)) earn(world, member, points, name)
    rounds.add(round)
  }
}

/** What the sample data has done pays nothing. Nobody in it has joined lately, so new members are paid for all. */
function finishedAtStart(world: World, member: Member) {
  // `add_time` is in seconds, the rest in milliseconds. Whoever joined less than a day before the
  // opening still counts as new.
  if (member.add_time * 1000 > posts(world).openedAt - DAY) return []
  // Daily tasks count nothing from before `openedAt`, so a finished one is never the sample data's
  // doing and may be paid. A weekly one can rest on sample sign-ins.
  return finished(world, member).filter(({ kind }) => kind !== Kind.daily)
}

export function showTasks(world: World, member: Member) {
  if (!settled(world).has(member.uid)) {
    // Has to happen before `payTasks`, which would otherwise find no set and return without paying
    // a new member.
    settled(world).set(member.uid, new Set(finishedAtStart(world, member).map(({ round }) => round)))
  }
  payTasks(world, member)
  return progressOf(world, member)
}
