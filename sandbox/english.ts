import { isRecord } from '@/kit/data'
import { reply, type Reply } from './frame'
import { words } from './world/words'

/** Fields that users wrote, which are never translated. */
const USER_FIELDS = ['nickName']

export const isEnglish = (locale: unknown): boolean => String(locale).startsWith('en')

/** Translates a response into the language of the request's `Locale` header. */
export function inLanguage(answer: Reply, locale: unknown): Reply {
  return isEnglish(locale) ? reply(inEnglish(answer.body), answer.options) : answer
}

function inEnglish(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(/[^<>]+/g, translate)
  if (Array.isArray(value)) return value.map(inEnglish)
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, held]) => [key, fieldInEnglish(key, held)]))
}

function fieldInEnglish(key: string, value: unknown): unknown {
  // A frame sends no `Locale` header, so a document's address names the language.
  if (key === 'htmlCompletePath') return `${String(value)}?locale=en-US`
  return USER_FIELDS.includes(key) ? value : inEnglish(value)
}

/** Translates the text between two tags and keeps the whitespace around it. */
function translate(text: string): string {
  const known = text.trim()
  return known in words ? text.replace(known, words[known] ?? known) : text
}
