import { reactive } from 'vue'
import { findPage } from '@/kit/pages/provided'
import { useUntilVisible } from '@/kit/pages/timers'
import { showFailure } from './showFailure'

export interface Action<Args extends unknown[] = []> {
  /** Never rejects. Resolves with false after a failure, and for a call that came while it was busy. */
  (...args: Args): Promise<boolean>
  readonly isBusy: boolean
  /** For an action with `rowOf`. */
  isBusyWith: (row: unknown) => boolean
}

interface ActionOptions<Args extends unknown[]> {
  onFailure?: (reason: unknown) => void
  /** A call waits for the one before, for rows that a person deletes faster than the answers come. */
  inTurn?: boolean
  /** Names the row that a call is about. Only calls about the same row are ignored while one runs. */
  rowOf?: (...args: Args) => unknown
}

const isFunction = (result: unknown): result is () => unknown => typeof result === 'function'

/**
 * Something a person sends. Calls are ignored while it runs, and whatever it throws is shown. A function that it returns
 * is its last step: it runs once the page is visible, and never if that closes first.
 *
 *     const save = useAction(async () => {
 *       const id = await saveComplaint(form)
 *       return () => replace('/complaint', { query: { id } })
 *     })
 *     <AppButton :loading="save.isBusy" @click="save()">
 */
export function useAction<Args extends unknown[]>(
  run: (...args: Args) => Promise<unknown>,
  { onFailure = showFailure, inTurn = false, rowOf = () => undefined }: ActionOptions<Args> = {},
): Action<Args> {
  const busyRows = reactive(new Set<unknown>())
  const untilVisible = findPage() && useUntilVisible()
  let last = Promise.resolve(true)

  async function action(...args: Args): Promise<boolean> {
    const row = rowOf(...args)
    if (busyRows.has(row)) return false
    busyRows.add(row)
    try {
      const result = await run(...args)
      if (isFunction(result)) {
        await untilVisible?.()
        await result()
      }
      return true
    } catch (reason) {
      onFailure(reason)
      return false
    } finally {
      busyRows.delete(row)
    }
  }

  const waiting = (...args: Args) => (last = last.then(() => action(...args)))

  return withBusyFlags(inTurn ? waiting : action, busyRows)
}

type BusyFlags = Pick<Action, 'isBusy' | 'isBusyWith'>

function withBusyFlags<Run extends object>(run: Run, busyRows: Set<unknown>): Run & BusyFlags
function withBusyFlags(run: object, busyRows: Set<unknown>): object {
  return Object.defineProperties(run, {
    isBusy: { get: () => busyRows.size > 0 },
    isBusyWith: { value: (row: unknown) => busyRows.has(row) },
  })
}
