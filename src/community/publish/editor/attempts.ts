import { asRecords, asText, type DataRecord, parseJson } from '@/kit/data'
import { number, record, text, texts } from '@/kit/fields'
import { REQUEST_KEY_VALID_MS } from '@/kit/network'
import type { PublishPayload } from '@/community/api/publishing'
import { VIDEO_TITLE } from '@/community/ui/post/postKinds'
import { textOfHtml } from '@/community/ui/richText/htmlText'

/** What is open about a new post or draft: `id` is what was stored of it, perhaps with the older content. */
const readAttempt = record({ sent: asRecords, id: text, info: text, sentAt: number })
export type Attempt = ReturnType<typeof readAttempt>

/** They are kept with the content: its answer may be lost, and the page too. */
export const readAttempts = record({ posts: readAttempt, drafts: readAttempt })

export const forget = (attempt: Attempt) => void Object.assign(attempt, readAttempt({}))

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
  const textOf = ({ title, content }: DataRecord) =>
    textOfHtml((title === VIDEO_TITLE ? '' : asText(title)) + asText(content))
  const latest: DataRecord = { ...post }
  const [latestText, latestMedia] = [textOf(latest), mediaOf(latest)]
  return sent.some((earlier) => {
    const [text, media] = [textOf(earlier), mediaOf(earlier)]
    // A draft may hold no more than a topic or a cover.
    const isBare = !text && !media.length
    return isBare || areAlike(text, latestText) || media.some((medium) => latestMedia.includes(medium))
  })
}
