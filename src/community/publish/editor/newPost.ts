import { bus } from '@/kit/bus'
import type { DataRecord } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import type { PublishPayload } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import { type Attempt, forget, isCorrection } from './attempts'
import { contentOf } from './payload'

export interface Sent {
  /** The back-end's message. */
  info: string
  /** The id of the post or draft, if the back-end names it. */
  id?: string
  /** Takes the place of the usual ending, such as a payment that has to come first. */
  next?: () => Promise<unknown>
}

/** With `first`, an earlier attempt without an answer, only one of the two is carried out. */
export type Send = (post: PublishPayload, first?: object) => Promise<Sent>

/** A draft that was saved after the first attempt has to go with the post. */
const isSame = (earlier: DataRecord, post: PublishPayload): boolean =>
  contentOf(earlier) === contentOf(post) && earlier.draft_id === post.draft_id

/**
 * Stores a new post or draft once, also if it is corrected after an attempt without an answer. The next answer names what
 * was stored, perhaps with the older content, and that one is then changed. `target` makes a request change it.
 */
export function newPostSender(
  send: Send,
  target: (id: string) => Partial<PublishPayload>,
  current: () => Attempt,
): Send {
  bus.on('postRemoved', (id) => {
    if (id === current().id) forget(current())
  })

  return async function sendLatest(post) {
    const attempt = current()
    if (!isCorrection(attempt, post)) forget(attempt)
    attempt.sentAt = Date.now()
    try {
      if (!attempt.id) {
        // Noted before the answer, which a reload would lose.
        attempt.sent.push({ ...post })
        const stored = await send(post, attempt.sent[0])
        const isLatest = attempt.sent.every((earlier) => isSame(earlier, post))
        // An older version that waits for its payment isn't stored yet, and never will be without it.
        if (stored.next && !isLatest) {
          forget(attempt)
          return sendLatest(post)
        }
        if (isLatest || !stored.id) {
          forget(attempt)
          return stored
        }
        Object.assign(attempt, { id: stored.id, info: stored.info })
      }
      const { id, info } = attempt
      // If the audit refuses the change, a manual review is asked for the same post.
      const changed = await send(Object.assign(post, target(id)))
      // A change that has to be paid first may be given up, and the next try is still about this post.
      if (!changed.next) forget(attempt)
      return { ...changed, info }
    } catch (reason) {
      // A long post isn't kept once more for each try.
      const isKnown = attempt.sent.slice(0, -1).some((earlier) => isSame(earlier, post))
      if (attempt.id || (isUnanswered(reason) && !isKnown)) throw reason
      attempt.sent.pop()
      const isOlderRefusal = reason instanceof Refused && attempt.sent.length > 0
      if (!isOlderRefusal) throw reason
      forget(attempt)
      return sendLatest(post)
    }
  }
}
