/*
 * Builds a member's inbox, one list per kind of message, and remembers what has been read. Most
 * lists are worked out anew from the visible posts and their comments at each call, while likes
 * and follows are stored because they can't be derived that way. Every list passes through `list`,
 * which filters and sorts it, and `unread` and `open` build on that. An inbox is created on the
 * first `inboxOf` for a member and kept for the world, so its read marks last.
 */
import { DAY } from '../time'
import { part, type World } from '../world'
import { type Member, members } from './members'
import type { Comment, Post } from './post'
import { posts } from './posts'
import { profileOf } from './profiles'
import { mayLook, visiblePosts } from './rights'

/** An entry of the inbox: a like, a follow, a comment, a mention or a post. */
export interface Message {
  /**
   * The id of the comment or post itself, or a number of the inbox's own for likes and follows. It
   * is therefore only meaningful together with the kind.
   */
  id: number
  author: Member
  time: number
  post?: Post
  comment?: Comment
}

/**
 * Each name is also a method of `Inbox`, which `list` calls by that name. A new kind needs such a
 * method.
 */
const kinds = ['mentions', 'received', 'written', 'likes', 'fans', 'news', 'official'] as const
export type MessageKind = (typeof kinds)[number]

/** Messages younger than this are unread when the stand-in starts. */
const UNREAD_AGE_MS = 2 * DAY

/**
 * The spread also brings along the comment's id, author, time and post.
 */
const ofComment = (comment: Comment): Message => ({ ...comment, comment })
const ofPost = (post: Post): Message => ({ id: post.id, author: post.author, time: post.time, post })

/**
 * One member's messages. Those about comments, mentions and posts are derived from the stored posts, so they disappear
 * with them. Likes and follows are added with `deliver`.
 */
class Inbox {
  private readonly start: number
  /**
   * Keys such as "mentions 42". A comment that is both a mention and a reply has to be read once
   * in each kind.
   */
  private readonly read = new Set<string>()
  private readonly delivered: Record<'likes' | 'fans', Message[]>
  private lastId = 0

  constructor(
    private readonly world: World,
    private readonly member: Member,
  ) {
    this.start = world.now - UNREAD_AGE_MS
    const random = world.random(`inbox ${member.uid}`)
    const fans = members(world).fansOf(member)
    const liked = posts(world).all.filter(({ author, time }) => author === member && time < world.now - DAY)
    // The sample follows are between 1 and 32 days old, so those from the last two days start
    // unread. A post gets at most two sample likes, and no more than its like count, so a post
    // with one like gets one message at most.
    this.delivered = {
      fans: fans.map((author) => ({
        id: ++this.lastId,
        author,
        time: this.start - random.between(-1, 30) * DAY,
      })),
      likes: liked.flatMap((post) =>
        random
          .shuffle(fans.filter((fan) => !post.likes.has(fan)))
          .slice(0, Math.min(2, post.likes.count))
          .map((author) => ({ id: ++this.lastId, author, post, time: random.between(post.time, world.now) })),
      ),
    }
  }

  /** Adds the message of a like or a follow, or removes it when that is taken back. */
  deliver(kind: 'likes' | 'fans', message: Omit<Message, 'id' | 'time'>, isOn: boolean): void {
    // Drops an earlier message about the same thing first, so liking twice leaves one entry, with
    // a new id and unread again. For a follow, post and comment are both undefined, and the author
    // alone decides.
    const others = this.delivered[kind].filter(
      ({ author, post, comment }) =>
        author !== message.author || post !== message.post || comment !== message.comment,
    )
    this.delivered[kind] = isOn
      ? [{ ...message, id: ++this.lastId, time: this.world.now }, ...others]
      : others
  }

  /** The latest first. */
  list(kind: MessageKind): Message[] {
    const { blocked } = profileOf(this.world, this.member)
    // Only `written` keeps the member's own entries, since it has no others. The filter also makes
    // a copy, so sorting doesn't reorder the stored fans.
    return this[kind]()
      .filter(({ author }) => kind === 'written' || (author !== this.member && !blocked.has(author.uid)))
      .sort((one, other) => other.time - one.time)
  }

  unread(kind: MessageKind): Message[] {
    // Whatever is older than `start` counts as read without needing a mark.
    return this.list(kind).filter(({ id, time }) => time > this.start && !this.read.has(`${kind} ${id}`))
  }

  /** Returns the messages of a kind and marks them read. */
  open(kind: MessageKind): Message[] {
    const messages = this.list(kind)
    for (const { id } of messages) this.read.add(`${kind} ${id}`)
    return messages
  }

  readAll(): void {
    for (const kind of kinds) this.open(kind)
  }

  private mentions(): Message[] {
    const { member } = this
    const inComments = this.comments().filter(
      ({ text, mentions }) => mentions?.includes(member) || text.includes(`@${member.nickname}`),
    )
    const inPosts = this.posts().filter(({ mentions }) => mentions.includes(member))
    return [...inComments.map(ofComment), ...inPosts.map(ofPost)]
  }

  private received(): Message[] {
    return this.comments()
      .filter(({ post, to }) => post.author === this.member || to === this.member)
      .map(ofComment)
  }

  private written(): Message[] {
    return this.comments()
      .filter(({ author }) => author === this.member)
      .map(ofComment)
  }

  private likes(): Message[] {
    // Compares the objects themselves. A like of a comment depends on that comment, even if its
    // post is still there. The stored message stays, and shows again if its target becomes visible
    // again.
    const stored = new Set<Post | Comment | undefined>([...this.posts(), ...this.comments()])
    return this.delivered.likes.filter(({ post, comment }) => stored.has(comment ?? post))
  }

  private fans(): Message[] {
    return this.delivered.fans
  }

  private news(): Message[] {
    // A nameless post is left out, as its place among the followed authors' posts would give its
    // author away.
    return this.posts()
      .filter(({ author, isNameless }) => !isNameless && this.member.follows.has(author.uid))
      .map(ofPost)
  }

  private official(): Message[] {
    // The post kind `news` belongs here, and not to the message kind `news`, which is about
    // followed authors.
    return this.posts()
      .filter(({ kind }) => kind === 'news')
      .map(ofPost)
  }

  private posts(): Post[] {
    return visiblePosts({ world: this.world, viewer: this.member })
  }

  /** Leaves out paid answers that the member may not read. */
  private comments(): Comment[] {
    const { member } = this
    return this.posts().flatMap((post) =>
      post.comments
        .flatMap((floor) => [floor, ...floor.replies])
        .filter(({ author, to }) => mayLook(member, post) || author === member || to === member),
    )
  }
}

const inboxes = part(() => new Map<Member, Inbox>())

export function inboxOf(world: World, member: Member): Inbox {
  // The first call fixes which messages start out unread, since the constructor takes its time
  // from `world.now`.
  const inbox = inboxes(world).get(member) ?? new Inbox(world, member)
  inboxes(world).set(member, inbox)
  return inbox
}
