import { inspect } from 'node:util'
import type { DataRecord } from '@/kit/data'
import type { Answer } from './frame'
import { outcomes } from './repeats'
import { trades } from './world/community/trades'
import { videoCloud } from './world/community/videos'
import { postbox } from './world/postbox'
import { riders } from './world/riders'
import { uploads } from './world/uploads'
import { makeAllParts, World } from './world/world'

/** Codes, files, permissions and payments that are only begun: a request that is repeated leaves one that nobody uses. */
const BEGUN = [outcomes, postbox, trades, uploads, videoCloud]

/** All that a world holds, line by line, but for views and for what is random. */
export function linesOf(world: World): string[] {
  const begun: unknown[] = BEGUN.map((part) => part(world))
  const whole = { depth: Infinity, maxArrayLength: Infinity, maxStringLength: Infinity }
  return makeAllParts(world)
    .filter((part) => !begun.includes(part))
    .flatMap((part) => inspect(part, whole).split('\n'))
    .map((line) => line.replace(/(views|direct): .*|(?<=uploads.)\d+/g, ''))
}

/** The lines that `known` doesn't have, or not as often. */
export function more(lines: string[], known: string[]): string[] {
  const left = new Map<string, number>()
  for (const line of known) left.set(line, (left.get(line) ?? 0) + 1)
  return lines.filter((line) => {
    const count = left.get(line) ?? 0
    left.set(line, count - 1)
    return count <= 0
  })
}

/** The world without what reading may change: counts go up, and what was read is marked so. */
const linesBesideCounts = (world: World): string[] =>
  linesOf(world).map((line) =>
    line
      .replace(/<ref \*\d+> |\[Circular \*\d+\]|(Map|Set)\(\d+\).*|isRead: .*|,$/g, '')
      .replace(/-?\d+/g, '0'),
  )

/**
 * What the answers change in a world, line by line: nothing if they only read. Each is asked with every value, for
 * whatever fields it takes. Some make up what they tell when they are first asked, so then nothing may be gone, and the
 * next time nothing may be new.
 */
export async function sideEffects(answers: Answer[], values: unknown[]): Promise<string[]> {
  const world = new World({ now: '2026-06-01T10:00:00+08:00' })
  const [rider] = riders(world).all
  if (!rider) throw new Error('Nobody can ask.')

  const askAll = async (): Promise<string[]> => {
    for (const answer of answers) {
      for (const value of values) {
        const data: DataRecord = new Proxy(
          {},
          { get: (_, key) => (typeof key === 'string' ? value : undefined) },
        )
        const request = { method: '', path: '', query: {}, data, body: data, files: [], headers: {} }
        const call = { ...request, origin: 'https://rider.example', rider, world, now: world.now }
        await (async () => ('open' in answer ? answer.open(call) : answer(call)))().catch(() => {})
      }
    }
    return linesBesideCounts(world)
  }

  const before = linesBesideCounts(world)
  const first = await askAll()
  return [...more(before, first), ...more(await askAll(), first)]
}
