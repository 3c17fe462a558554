import { bus } from '@/kit/bus'
import { asRecords, asText, type DataRecord, parseJson } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { number, record, text, texts } from '@/kit/fields'
import { trackLogin } from '@/kit/login'
import { REQUEST_KEY_VALID_MS } from '@/kit/network'
import type { PublishPayload } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import { textOfHtml } from '@/community/ui/richText/htmlText'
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

/** What is open about a new post or draft: `id` is what was stored of it, perhaps with the older content. */
const readAttempt = record({ sent: asRecords, id: text, info: text, sentAt: number })
type Attempt = ReturnType<typeof readAttempt>

/** They are kept with the content: its answer may be lost, and the page too. */
export const readAttempts = record({ posts: readAttempt, drafts: readAttempt })

const forget = (attempt: Attempt) => void Object.assign(attempt, readAttempt({}))

/** A draft that was saved after the first attempt has to go with the post. */
const isSame = (earlier: DataRecord, post: PublishPayload): boolean =>
  contentOf(earlier) === contentOf(post) && earlier.draft_id === post.draft_id

const mediaOf = ({ image, audio_url, video_id }: DataRecord): string[] =>
  [...texts(parseJson(asText(image))), asText(audio_url), asText(video_id)].filter(Boolean)

/** Texts about different things have few pieces of that length in common. */
const PIECE_LENGTH = 8
const MIN_SHARED = 0.1

const piecesOf = (text: string, length: number): string[] =>
  Array.from({ length: text.length - length + 1 }, (_, start) => text.slice(start, start + length))

/** Whether pieces of the shorter one are found in the other. A long text may have been corrected in many places. */
function areAlike(first: string, second: string): boolean {
  const [short, long] = first.length < second.length ? [first, second] : [second, first]
  if (!short) return false
  const length = Math.min(PIECE_LENGTH, Math.ceil(short.length / 3))
  const known = new Set(piecesOf(long, length))
  const pieces = piecesOf(short, length)
  return pieces.filter((piece) => known.has(piece)).length >= pieces.length * MIN_SHARED
}

/** Whether it corrects what was just sent. Another post, written over the first, must not take its place. */
export function isCorrection({ sent, id, sentAt }: Attempt, post: PublishPayload): boolean {
  // What is known to be stored can still be changed later.
  if (!id && Date.now() - sentAt >= REQUEST_KEY_VALID_MS) return false
  const textOf = ({ title, content }: DataRecord) => textOfHtml(asText(title) + asText(content))
  const latest: DataRecord = { ...post }
  const [latestText, latestMedia] = [textOf(latest), mediaOf(latest)]
  return sent.some((earlier) => {
    const [text, media] = [textOf(earlier), mediaOf(earlier)]
    // A draft may hold no more than a topic or a cover.
    const isBare = !text && !media.length
    // All videos have the same title.
    const hasSameText = !post.video_id && areAlike(text, latestText)
    return isBare || hasSameText || media.some((medium) => latestMedia.includes(medium))
  })
}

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
    const isSameLogin = trackLogin()
    const attempt = current()
    if (!isCorrection(attempt, post)) forget(attempt)
    attempt.sentAt = Date.now()
    try {
      if (!attempt.id) {
        // Noted before the answer, which a reload would lose.
        attempt.sent.push({ ...post })
        const stored = await send(post, attempt.sent[0])
        const isLatest = attempt.sent.every((earlier) => isSame(earlier, post))
        if (isLatest || !stored.id || !isSameLogin()) {
          forget(attempt)
          return stored
        }
        Object.assign(attempt, { id: stored.id, info: stored.info })
      }
      const { id, info } = attempt
      // If the audit refuses the change, a manual review is asked for the same post.
      const changed = await send(Object.assign(post, target(id)))
      forget(attempt)
      return { ...changed, info }
    } catch (reason) {
      // A long post isn't kept once more for each try.
      const isKnown = attempt.sent.slice(0, -1).some((earlier) => isSame(earlier, post))
      if (attempt.id || (isUnanswered(reason) && !isKnown)) throw reason
      attempt.sent.pop()
      const isOlderRefusal = reason instanceof Refused && attempt.sent.length > 0
      if (!isOlderRefusal || !isSameLogin()) throw reason
      forget(attempt)
      return sendLatest(post)
    }
  }
}
