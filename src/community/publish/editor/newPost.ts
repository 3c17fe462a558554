import { bus } from '@/kit/bus'
import { asRecords, type DataRecord } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { record } from '@/kit/fields'
import { trackLogin } from '@/kit/login'
import type { PublishPayload } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import { onAnotherWriter } from '@/community/ui/inputs/unsentForm'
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

/** Requests for a new post or draft whose answer hasn't come. They are kept with its content. */
export const readAttempts = record({ posts: asRecords, drafts: asRecords })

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
  unanswered: () => DataRecord[],
): Send {
  /** What was stored and may still have older content. */
  let stored: { id: string; info: string } | undefined

  onAnotherWriter(() => (stored = undefined))
  bus.on('postRemoved', (id) => {
    if (id === stored?.id) stored = undefined
  })

  return async function sendLatest(post) {
    const isSameLogin = trackLogin()
    const attempts = unanswered()
    try {
      if (!stored) {
        // Noted before the answer, which a reload would lose.
        attempts.push({ ...post })
        const sent = await send(post, attempts[0])
        const isLatest = attempts.every((earlier) => isSame(earlier, post))
        attempts.splice(0)
        if (isLatest || !sent.id || !isSameLogin()) return sent
        stored = { id: sent.id, info: sent.info }
      }
      const { id, info } = stored
      // If the audit refuses the change, a manual review is asked for the same post.
      const changed = await send(Object.assign(post, target(id)))
      stored = undefined
      return { ...changed, info }
    } catch (reason) {
      if (stored || isUnanswered(reason)) throw reason
      attempts.pop()
      const isOlderRefusal = reason instanceof Refused && attempts.length > 0
      if (!isOlderRefusal || !isSameLogin()) throw reason
      attempts.splice(0)
      return sendLatest(post)
    }
  }
}
