import { useAction } from './action'
import { showFailure } from './showFailure'

/**
 * For a row that needs an answer before it opens. A tap on another row takes the place of the one before, which then
 * neither opens nor shows its failure. What `check` returns does the rest, for the last tap only and as in `useAction`:
 *
 *     const openActivity = lastTap(async (id: string) => {
 *       await checkActivity(id)
 *       return () => open('/activity', { query: { id } })
 *     })
 *
 * The first argument tells what is tapped.
 */
export function lastTap<Args extends [unknown, ...unknown[]]>(
  check: (...args: Args) => Promise<() => unknown>,
  onFailure: (reason: unknown) => unknown = showFailure,
): (...args: Args) => Promise<void> {
  const finish = useAction(async (next: () => unknown) => next, { onFailure })
  let last: Args | undefined

  return async (...args) => {
    if (finish.isBusy || (last && last[0] === args[0])) return
    last = args
    try {
      const next = await check(...args)
      if (last === args) await finish(next)
    } catch (reason) {
      if (last === args) onFailure(reason)
    } finally {
      if (last === args) last = undefined
    }
  }
}
