import type { Random } from '../random'
import { riders } from '../riders'
import { DAY, HOUR, MINUTE } from '../time'
import type { World } from '../world'
import { boards } from './boards'
import { columns, goods } from './goods'
import { type Member, members } from './members'
import { type Comment, Marks, newComment, newPost, type Post } from './post'
import { samplePosts } from './samplePosts'
import { care } from './stock/care'
import { chat } from './stock/chat'
import { calls, comments, replies } from './stock/comments'
import { gear } from './stock/gear'
import { help } from './stock/help'
import type { Draft } from './stock/kinds'
import { market } from './stock/market'
import { mods } from './stock/mods'
import { photos } from './stock/photos'
import { riding } from './stock/riding'
import { routes } from './stock/routes'
import { safety } from './stock/safety'
import { teams } from './stock/teams'
import { touring } from './stock/touring'
import { topics } from './topics'

/** In the order of the boards. */
const stock = [riding, mods, routes, touring, teams, safety, care, help, market, photos, gear, chat]

const FIRST = 8001

/** Whether a member can be a text's author: no business account, and a man if the text mentions a wife. */
const fits = (text: string) => (member: Member) =>
  !/官方|修车铺/.test(member.nickname) && (member.sex === 1 || !/媳妇|老婆/.test(text))

const newestFirst = (one: { time: number }, other: { time: number }) => other.time - one.time

/** The posts that the community starts with. */
export function firstPosts(world: World): Post[] {
  const random = world.random('posts')
  const entries = stock.flatMap((drafts, board) => drafts.map((draft, place) => ({ draft, board, place })))
  // The first post of every board is among the newest, so that the feed starts varied.
  const newest = entries.filter(({ place }) => place === 0)
  const others = random.shuffle(entries.filter(({ place }) => place > 0))
  const all = [...newest, ...others].map((entry, order) => {
    const id = FIRST + entries.length - order
    return publish(world, { ...entry, id, order }, random)
  })
  callRiders(world, all, random)
  const samples = samplePosts(world)
  for (const post of samples.filter(({ comments, isInReview }) => !comments.length && !isInReview)) {
    const mood = { remarks: comments[post.board?.name ?? ''] ?? [], start: post.id, warmth: 0.2 }
    post.comments = talk(world, post, mood, random)
  }
  return [...all, ...samples].sort(newestFirst)
}

interface Entry {
  id: number
  draft: Draft
  /** The index of the board, and of the draft within it. */
  board: number
  place: number
  /** The post's index among all, the newest first. */
  order: number
}

function publish(world: World, { id, draft, board: boardPlace, place, order }: Entry, random: Random): Post {
  const everybody = members(world).all
  const board = boards(world)[boardPlace]
  const { topic, scenes, goods: product, column, by, ...text } = draft
  const mayWrite = fits(text.title + text.paragraphs.join())
  const author =
    everybody.find(({ nickname }) => nickname === by) ??
    random.pick(everybody.filter((member) => mayWrite(member) && member.nickname !== '新手小林'))
  // The newest came minutes ago, the oldest about three months.
  const age = 7 * MINUTE + 35 * MINUTE * order ** 1.45 * random.between(0.9, 1.1)
  const warmth = random.next() ** 3 * Math.min(1, age / (12 * HOUR)) ** 0.4
  const post = newPost(id, author, world.now - age, {
    ...text,
    board,
    topic: topics(world).find(({ title }) => title === topic),
    pictures: scenes.map((scene, index) => `scene-${scene}-${boardPlace * 100 + place * 4 + index + 1}`),
    goods: goods.filter(({ store_name }) => store_name === product).map((entry) => entry.id),
    columns: columns.filter(({ store_name }) => store_name === column).map((entry) => entry.id),
    views: Math.round(60 + 9000 * warmth + (age / HOUR) * random.between(0.2, 2)),
    likes: new Marks(Math.round(3 + 420 * warmth)),
    collects: new Marks(Math.round(90 * warmth * random.next())),
    marks: {
      essence: warmth > 0.55,
      bold: warmth > 0.55 && text.kind === 'article',
      recommended: warmth > 0.4 && random.chance(0.4),
    },
    // The first board's pin is left to its moderator, the first rider.
    pins: place || !boardPlace ? {} : { detail_top: Infinity },
    votes: (text.options ?? []).map(() => random.whole(8, 160)),
  })
  post.comments = talk(
    world,
    post,
    { remarks: comments[board?.name ?? ''] ?? [], start: place * 5, warmth },
    random,
  )
  return post
}

interface Mood {
  remarks: string[]
  /** The index of its first stock comment, so that neighbouring posts get different ones. */
  start: number
  /** How popular the post is, from 0 to 1. */
  warmth: number
}

export function talk(world: World, post: Post, { remarks, start, warmth }: Mood, random: Random): Comment[] {
  const age = world.now - post.time
  const wanted = Math.round(random.between(0, 4) + 15 * warmth)
  const count = Math.min(remarks.length, wanted, Math.floor(age / (3 * MINUTE)))
  const everybody = members(world).all
  const writers = random.shuffle(everybody.filter(({ uid }) => uid !== post.author.uid))
  const said = Array.from({ length: count }, (_, place) => remarks[(start + place) % remarks.length] ?? '')
  let id = post.id * 100

  return random
    .shuffle(said)
    .map((text) => {
      const time = post.time + Math.min(age * 0.95, 2 * DAY) * random.between(0.04, 1)
      const [author = post.author] = writers.splice(Math.max(0, writers.findIndex(fits(text))), 1)
      const likes = new Marks(Math.round(40 * warmth * random.next()))
      const comment = newComment(id++, post, author, time, { text, likes })
      const answers = random.chance(0.32) ? random.shuffle(replies).slice(0, random.whole(1, 3)) : []
      comment.replies = answers.map((answer, index) => {
        const answerer = index ? random.pick(everybody) : post.author
        const later = time + (world.now - time) * 0.1 * (index + 1)
        return newComment(id++, post, answerer, later, { text: answer, to: author })
      })
      return comment
    })
    .sort(newestFirst)
}

/** Mentions each of the phone app's riders in a comment on a post with pictures. */
function callRiders(world: World, all: Post[], random: Random): void {
  const shown = all.filter(({ pictures }) => pictures.length > 1).slice(0, 40)
  const callers = members(world).all.filter(fits(''))
  let id = 1
  for (const { nickName } of riders(world).all) {
    for (const words of calls) {
      const post = random.pick(shown)
      const caller = random.pick(callers.filter(({ nickname }) => nickname !== nickName))
      const time = post.time + (world.now - post.time) * random.between(0.3, 0.9)
      post.comments.push(newComment(id++, post, caller, time, { text: `@${nickName} ${words}` }))
      post.comments.sort(newestFirst)
    }
  }
}
