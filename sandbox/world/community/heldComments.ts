import { part } from '../world'
import type { Comment } from './post'

export interface HeldComment {
  id: number
  comment: Comment
  /** The comment that it replies to. */
  below?: Comment
}

/** Comments that wait for a moderator, the newest first. No post lists or counts them yet. */
export const heldComments = part((): HeldComment[] => [])
