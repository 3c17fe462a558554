import { DAY } from '../time'
import { part, type World } from '../world'
import { returnBounty } from './bounties'
import type { Event } from './events'
import { firstPosts, talk } from './firstPosts'
import { type Member, members } from './members'
import { type Comment, newComment, newPost, type Post, type Written } from './post'
import { comments } from './stock/comments'

/** The first id of new comments, far above those of the sample comments. */
const FIRST_COMMENT = 2_000_000
/** The ids of `SAMPLE` end here. The first rider has collected some of the other posts. */
const LAST_SAMPLE = 8000

/** All that is written in the community, the newest first. */
class Posts {
  readonly all: Post[]
  /** When the stand-in started. Anything older is sample data. */
  readonly openedAt: number
  private readonly asides = new Map<number, Post>()
  private comments = FIRST_COMMENT

  constructor(private readonly world: World) {
    this.openedAt = world.now
    this.all = firstPosts(world)
    const [collector] = members(world).all
    for (const post of this.all) {
      if (collector && post.author !== collector && post.id > LAST_SAMPLE && post.id % 9 === 4)
        post.collects.toggle(collector)
    }
  }

  byId(id: unknown): Post | undefined {
    return this.all.find((post) => post.id === Number(id))
  }

  comment(id: unknown): Comment | undefined {
    return [...this.all, ...this.asides.values()]
      .flatMap(({ comments }) => comments.flatMap((comment) => [comment, ...comment.replies]))
      .find((comment) => comment.id === Number(id))
  }

  /** Adds a new post by the member. */
  publish(author: Member, written: Written): Post {
    const id = 1 + Math.max(0, ...this.all.map((post) => post.id))
    const post = newPost(id, author, this.world.now, written)
    this.all.unshift(post)
    return post
  }

  remove(post: Post): void {
    returnBounty(this.world, post)
    this.all.splice(this.all.indexOf(post), 1)
  }

  /** The hidden post that holds an activity's comments. No list shows it. */
  about({ id, organiser, title, text }: Event): Post {
    const known = this.asides.get(id)
    if (known) return known
    const written: Written = { kind: 'article', title, paragraphs: [text] }
    const post = newPost(id, organiser, this.world.now - 3 * DAY, written)
    const mood = { remarks: comments['组队约骑'] ?? [], start: id * 3, warmth: 0.4 }
    post.comments = talk(this.world, post, mood, this.world.random(`talk ${id}`))
    this.asides.set(id, post)
    return post
  }

  answer(
    post: Post,
    author: Member,
    said: Pick<Comment, 'text'> & Partial<Comment>,
    below?: Comment,
  ): Comment {
    return this.addComment(this.draftComment(post, author, said), below)
  }

  /** A comment that has its id, but isn't listed yet. */
  draftComment(post: Post, author: Member, said: Pick<Comment, 'text'> & Partial<Comment>): Comment {
    return newComment(this.comments++, post, author, this.world.now, said)
  }

  addComment(comment: Comment, below?: Comment): Comment {
    if (below) below.replies.push(comment)
    else comment.post.comments.unshift(comment)
    return comment
  }

  removeComment({ post, id }: Comment): void {
    const keep = (list: Comment[]) => list.filter((comment) => comment.id !== id)
    post.comments = keep(post.comments)
    for (const comment of post.comments) comment.replies = keep(comment.replies)
  }
}

export const posts = part((world) => new Posts(world))
