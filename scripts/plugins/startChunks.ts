import { resolve } from 'node:path'
import type { Rolldown } from 'vite'

type Context = Parameters<Rolldown.CodeSplittingNameFunction>[1]

/**
 * Bundles each document's start-up code into two chunks, its own and a shared one, since many small files would cost
 * many round trips. `documents` maps a chunk's name to its entry script.
 */
export function startChunks(documents: Record<string, string>): Rolldown.CodeSplittingOptions {
  let known: [string, Set<string>][] | undefined

  const name = (id: string, context: Context): string | null => {
    known ??= Object.entries(documents).map(([document, script]) => [document, reachable(script, context)])
    const users = known.filter(([, modules]) => modules.has(id)).map(([document]) => document)
    const [only, other] = users
    // Kit and library code goes into the shared chunk, or the other app would load this app's chunk to get it.
    return other || (only && !id.includes(`/src/${only}/`)) ? 'common' : (only ?? null)
  }
  return { groups: [{ name, debugName: 'start' }] }
}

/** The module and everything that it imports statically. */
function reachable(module: string, context: Context): Set<string> {
  const found = new Set<string>()
  const waiting = [resolve(module)]
  for (let id = waiting.pop(); id !== undefined; id = waiting.pop()) {
    if (found.has(id)) continue
    found.add(id)
    waiting.push(...(context.getModuleInfo(id)?.importedIds ?? []))
  }
  return found
}
