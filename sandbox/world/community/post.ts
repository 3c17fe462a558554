import type { Board } from './boards'
import type { Member } from './members'
import type { Draft } from './stock/kinds'
import type { Topic } from './topics'

/** Who has liked or collected something, beyond those who did before anybody counted them by name. */
export class Marks {
  private readonly by = new Set<string>()
  constructor(private readonly before: number) {}

  get count(): number {
    return this.before + this.by.size
  }
  has(member?: Member): boolean {
    return member !== undefined && this.by.has(member.uid)
  }
  toggle({ uid }: Member): boolean {
    if (!this.by.delete(uid)) this.by.add(uid)
    return this.by.has(uid)
  }
}

export interface Comment {
  id: number
  post: Post
  author: Member
  text: string
  pictures: string[]
  time: number
  likes: Marks
  isNameless: boolean
  /** Whom a reply answers. */
  to?: Member
  replies: Comment[]
}

export interface Post extends Omit<Draft, 'topic' | 'scenes' | 'goods' | 'column' | 'by'> {
  id: number
  author: Member
  board?: Board
  topic?: Topic
  /** Names of drawn scenes, or addresses of uploads. */
  pictures: string[]
  /** The body as HTML, where somebody has formatted it. */
  html?: string
  goods: number[]
  columns: number[]
  time: number
  views: number
  likes: Marks
  collects: Marks
  comments: Comment[]
  isNameless: boolean
  takesComments: boolean
  marks: { top?: boolean; essence?: boolean; recommended?: boolean; personal?: boolean }
  /** Counts of a questionnaire's options, and who has answered how. */
  votes: number[]
  voters: Map<string, string>
  acceptedAnswer?: number
}

export type Written = Partial<Post> & Pick<Post, 'kind' | 'title' | 'paragraphs'>

/** A post as it starts. */
export function newPost(id: number, author: Member, time: number, written: Written): Post {
  return {
    pictures: [],
    goods: [],
    columns: [],
    views: 1,
    isNameless: false,
    takesComments: true,
    marks: {},
    votes: [],
    voters: new Map(),
    likes: new Marks(0),
    collects: new Marks(0),
    comments: [],
    ...written,
    id,
    author,
    time,
  }
}

/** A comment as it starts. */
export function newComment(
  id: number,
  post: Post,
  author: Member,
  time: number,
  said: Pick<Comment, 'text'> & Partial<Comment>,
): Comment {
  return {
    pictures: [],
    isNameless: false,
    likes: new Marks(0),
    replies: [],
    ...said,
    id,
    post,
    author,
    time,
  }
}
