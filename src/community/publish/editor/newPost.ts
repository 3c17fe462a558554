import { bus } from '@/kit/bus'
import { isUnanswered } from '@/kit/failure'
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
export type Send = (post: PublishPayload, first?: PublishPayload) => Promise<Sent>

/** A draft that was saved after the first attempt has to go with the post. */
const isSame = (earlier: PublishPayload, post: PublishPayload): boolean =>
  contentOf(earlier) === contentOf(post) && earlier.draft_id === post.draft_id

/**
 * Stores a new post or draft once, also if it is corrected after an attempt without an answer. The next answer names what
 * was stored, perhaps with the older content, and that one is then changed. `target` makes a request change it.
 */
export function newPostSender(send: Send, target: (id: string) => Partial<PublishPayload>): Send {
  let unanswered: PublishPayload[] = []
  /** What was stored and may still have older content. */
  let stored: { id: string; info: string } | undefined

  onAnotherWriter(() => {
    unanswered = []
    stored = undefined
  })
  bus.on('postRemoved', (id) => {
    if (id === stored?.id) stored = undefined
  })

  return async function sendLatest(post) {
    const isSameLogin = trackLogin()
    try {
      if (!stored) {
        const sent = await send(post, unanswered[0])
        const isLatest = unanswered.every((earlier) => isSame(earlier, post))
        unanswered = []
        if (isLatest || !sent.id || !isSameLogin()) return sent
        stored = { id: sent.id, info: sent.info }
      }
      const { id, info } = stored
      // If the audit refuses the change, a manual review is asked for the same post.
      const changed = await send(Object.assign(post, target(id)))
      stored = undefined
      return { ...changed, info }
    } catch (reason) {
      if (isUnanswered(reason) && !stored) unanswered.push(post)
      const isOlderRefusal = reason instanceof Refused && !stored && unanswered.length > 0
      if (!isOlderRefusal || !isSameLogin()) throw reason
      unanswered = []
      return sendLatest(post)
    }
  }
}
