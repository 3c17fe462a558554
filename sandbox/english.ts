import { isRecord } from '@/kit/data'
import { reply, type Reply } from './frame'
import { words } from './world/words'

/** What people wrote stays as it is. */
const OWN_WORDS = ['nickName']

/** A back-end's answer in the language of the request's `Locale`. */
export function inLanguage(answer: Reply, locale: unknown): Reply {
  return String(locale).startsWith('en') ? reply(inEnglish(answer.body), answer.options) : answer
}

function inEnglish(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(/[^<>]+/g, translate)
  if (Array.isArray(value)) return value.map(inEnglish)
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, held]) => [key, OWN_WORDS.includes(key) ? held : inEnglish(held)]),
  )
}

/** The text between two tags, with the blanks around it. */
function translate(text: string): string {
  const known = text.trim()
  return known in words ? text.replace(known, words[known] ?? known) : text
}
