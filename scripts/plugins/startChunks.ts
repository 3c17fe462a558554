import { resolve } from 'node:path'
import { normalizePath, type Rolldown } from 'vite'

type Context = Parameters<Rolldown.CodeSplittingNameFunction>[1]

/**
 * Bundles what each document needs for its first screen into a few chunks, since many small files would cost many
 * round trips. `documents` maps a chunk's name to its entry script.
 */
export function startChunks(documents: Record<string, string>): Rolldown.CodeSplittingGroup[] {
  let known: [string, Set<string>][] | undefined

  const name = (id: string, context: Context): string | null => {
    known ??= Object.entries(documents).map(([document, script]) => [document, reachable(script, context)])
    const [only, other] = known.filter(([, modules]) => modules.has(id)).map(([document]) => document)
    if (!only) return null
    if (other) return 'common'
    if (id.includes(`/src/${only}/`)) return only
    // Kit and library code stays apart, or the other app would load this app's chunk to get it. Its few styles
    // don't: a browser opens six connections, and a seventh file would hold back the first paint.
    return id.endsWith('.css') ? 'common' : `${only}-kit`
  }
  // A chunk also takes its modules' imports, unless a group of higher priority has them.
  const group = (pattern: RegExp, priority: number) => ({
    name: (id: string, context: Context) => name(id, context)?.match(pattern)?.input ?? null,
    debugName: `start ${priority}`,
    priority,
  })
  return [group(/^common$/, 3), group(/-kit$/, 2), group(/./, 1)]
}

/** The module and everything that it imports statically. */
function reachable(module: string, context: Context): Set<string> {
  const found = new Set<string>()
  const waiting = [normalizePath(resolve(module))]
  for (let id = waiting.pop(); id !== undefined; id = waiting.pop()) {
    if (found.has(id)) continue
    found.add(id)
    waiting.push(...(context.getModuleInfo(id)?.importedIds ?? []))
  }
  return found
}
