import type { Board } from './boards'
import type { Coin } from './bounties'
import type { Member } from './members'
import type { Draft } from './stock/kinds'
import type { Topic } from './topics'
import type { CloudVideo } from './videos'

/** The likes or collections of a post or a comment: an initial count, plus the members who are known by name. */
export class Marks {
  /** When each member did it, by uid. */
  private readonly by = new Map<string, number>()
  constructor(private readonly before: number) {}

  get count(): number {
    return this.before + this.by.size
  }
  has(member?: Member): boolean {
    return member !== undefined && this.by.has(member.uid)
  }
  /** 0 for a member who isn't known to have done it. */
  timeOf({ uid }: Member): number {
    return this.by.get(uid) ?? 0
  }
  toggle({ uid }: Member, time = 0): boolean {
    if (!this.by.delete(uid)) this.by.set(uid, time)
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
  isPinned?: boolean
  mentions?: Member[]
  /** Whom a reply answers. */
  to?: Member
  replies: Comment[]
}

/** Who may read a post, by the back-end's numbers. */
export const Audience = { everybody: 0, fans: 1, author: 2, board: 3 }

export interface Price {
  /** 0 money, 1 points, 2 tokens. */
  type: number
  /** In yuan, points or tokens. */
  amount: number
  coversText: boolean
  coversFiles: boolean
  coversPictures: boolean
  /** How much of a paid text can be read before paying. */
  freePercent: number
}

export interface Attachment {
  id: number
  name: string
  size: string
  /** A path on this server, or an address. */
  path: string
}

/** On the home page, as a title line of its board, and at the top of its board's list. */
export type Pin = 'index_top' | 'top' | 'detail_top'

export interface Post extends Omit<Draft, 'topic' | 'scenes' | 'goods' | 'column' | 'by'> {
  id: number
  author: Member
  board?: Board
  topic?: Topic
  /** Names of drawn scenes, or addresses of uploads. */
  pictures: string[]
  /** As its author chose it; "" for none. Otherwise the first picture serves. */
  cover?: { path: string; mode: string }
  /** The parts of `place`, where the editor sent them. */
  area?: { address_province: string; address_city: string; address_district: string }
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
  takesNamelessComments: boolean
  takesTips: boolean
  isInReview: boolean
  audience: number
  /** If there are any, only they may read it. */
  invited: Member[]
  /** The department is invited too, which shuts out only guests. */
  invitesDepartment: boolean
  mentions: Member[]
  /** The class within its board; 0 is none. */
  classId: number
  voice?: { path: string; seconds: number }
  /** An uploaded video. Without one, a video post shows a sample ride. */
  video?: CloudVideo
  files: Attachment[]
  price?: Price
  /** The uids of those who have paid. */
  buyers: Set<string>
  marks: { essence?: boolean; recommended?: boolean; bold?: boolean; personal?: boolean }
  /** When each pin ends; Infinity for good. */
  pins: Partial<Record<Pin, number>>
  /** How popular each option of a sample questionnaire is. */
  votes: number[]
  /** What `award` is paid in; points by default. */
  awardIn?: Coin
  acceptedAnswer?: number
  /** What it costs to read a question's answers; they are free without it. */
  look?: 'closed' | { currency: Coin; amount: number }
  tippers?: Set<Member>
}

export type Written = Partial<Post> & Pick<Post, 'kind' | 'title' | 'paragraphs'>

/** A new post, with defaults for what wasn't written. */
export function newPost(id: number, author: Member, time: number, written: Written): Post {
  return {
    pictures: [],
    goods: [],
    columns: [],
    views: 1,
    isNameless: false,
    takesComments: true,
    takesNamelessComments: true,
    takesTips: true,
    isInReview: false,
    audience: Audience.everybody,
    invited: [],
    invitesDepartment: false,
    mentions: [],
    classId: 0,
    files: [],
    buyers: new Set(),
    marks: {},
    pins: {},
    votes: [],
    likes: new Marks(0),
    collects: new Marks(0),
    comments: [],
    ...written,
    id,
    author,
    time,
  }
}

export const isPinned = ({ pins }: Post, pin: Pin, now: number): boolean => (pins[pin] ?? 0) > now

/** With the replies under them. */
export const commentCount = ({ comments }: Post): number =>
  comments.reduce((sum, { replies }) => sum + 1 + replies.length, 0)

/** A new comment, with defaults for what wasn't written. */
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
