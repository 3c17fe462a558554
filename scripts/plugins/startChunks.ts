import { resolve } from 'node:path'
import type { Rolldown } from 'vite'

type Context = Parameters<Rolldown.CodeSplittingNameFunction>[1]

/**
 * What a document starts with comes in two files: many small ones would cost many round trips. Given are the
 * documents' scripts; the second file holds what they share.
 */
export function startChunks(documents: Record<string, string>): Rolldown.CodeSplittingOptions {
  let known: [string, Set<string>][] | undefined

  const name = (id: string, context: Context): string | null => {
    known ??= Object.entries(documents).map(([document, script]) => [document, reachable(script, context)])
    const users = known.filter(([, modules]) => modules.has(id)).map(([document]) => document)
    const [only, other] = users
    // What belongs to no app may be needed by a later page of the other: it must not bring the first one along.
    return other || (only && !id.includes(`/src/${only}/`)) ? 'common' : (only ?? null)
  }
  return { groups: [{ name, debugName: 'start' }] }
}

/** All that is loaded at once with a module. */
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
