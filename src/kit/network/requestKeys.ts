import { asRecord, asText, parseJson } from '@/kit/data'
import { localTexts } from '@/kit/storage/browserStorage'

/** Belongs to no app's space, so that nothing empties it while an outcome is unknown. */
const STORAGE_KEY = 'requestKeys'
/** A later request is a new wish, even if it equals one whose outcome never came. */
export const REQUEST_KEY_VALID_MS = 3_600_000

/** Keys of this document's unanswered requests: another tab's answer doesn't make their next try a new wish. */
const ownKeys = new Map<string, string>()

/** Begins with the time at which it was made. */
const newKey = (): string => [Date.now(), ...crypto.getRandomValues(new Uint32Array(2))].join('-')

const isValid = (key: string): boolean => Date.now() - parseInt(key) < REQUEST_KEY_VALID_MS

/**
 * Adds the key by which a back-end recognises a repeated request: browsers send a POST again by themselves when a
 * connection closes. With a `wish`, all requests for it have the same key until `answered` is called. `isRepeat` tells
 * that an earlier try had no answer: if it arrived, the response is a copy of what it was told then.
 */
export function withRequestKey(
  url: string,
  wish?: unknown,
): { url: string; isRepeat: boolean; answered: () => void } {
  const name = wish === undefined ? '' : fingerprint(url + JSON.stringify(wish))
  const known = name ? knownKey(name) : undefined
  const key = known ?? newKey()
  if (name) {
    ownKeys.set(name, key)
    storeKeys({ [name]: key })
  }
  return {
    url: `${url}${url.includes('?') ? '&' : '?'}request_key=${key}`,
    isRepeat: known !== undefined,
    answered() {
      if (!name) return
      ownKeys.delete(name)
      storeKeys({ [name]: '' })
    },
  }
}

function knownKey(name: string): string | undefined {
  return [ownKeys.get(name), asText(storedKeys()[name])].find((key) => key && isValid(key))
}

const storedKeys = () => asRecord(parseJson(localTexts.get(STORAGE_KEY) ?? ''))

function storeKeys(changed: Record<string, string>): void {
  const valid = Object.entries({ ...storedKeys(), ...changed }).filter(([, key]) => isValid(asText(key)))
  if (valid.length) localTexts.set(STORAGE_KEY, JSON.stringify(Object.fromEntries(valid)))
  else localTexts.remove(STORAGE_KEY)
}

/** Two 32-bit hashes: what a member sent can't be read from storage. */
export function fingerprint(text: string): string {
  let [first, second] = [0x811c9dc5, 0x9e3779b9]
  for (let index = 0; index < text.length; index++) {
    const unit = text.charCodeAt(index)
    first = Math.imul(first ^ unit, 0x01000193)
    second = Math.imul(second ^ unit, 0x85ebca6b) + first
  }
  return `${first >>> 0}.${second >>> 0}`
}
