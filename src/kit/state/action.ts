import { ref } from 'vue'
import { showFailure } from './showFailure'

export interface Action<Args extends unknown[] = []> {
  /** Never rejects. Resolves with false after a failure, and for a call that came while it was busy. */
  (...args: Args): Promise<boolean>
  readonly isBusy: boolean
}

/**
 * Something a person sends. Calls are ignored while it runs, and whatever it throws is shown:
 *
 *     const save = useAction(async () => {
 *       await saveComplaint(form)
 *       await back()
 *     })
 *     <AppButton :loading="save.isBusy" @click="save()">
 *
 * With `inTurn` a call waits for the one before, for rows that a person deletes faster than the answers come.
 */
export function useAction<Args extends unknown[]>(
  run: (...args: Args) => Promise<unknown>,
  { onFailure = showFailure, inTurn = false } = {},
): Action<Args> {
  const isBusy = ref(false)
  let last = Promise.resolve(true)

  async function action(...args: Args): Promise<boolean> {
    if (isBusy.value) return false
    isBusy.value = true
    try {
      await run(...args)
      return true
    } catch (reason) {
      onFailure(reason)
      return false
    } finally {
      isBusy.value = false
    }
  }

  const waiting = (...args: Args) => (last = last.then(() => action(...args)))

  return withBusyFlag(inTurn ? waiting : action, () => isBusy.value)
}

function withBusyFlag<Run extends object>(run: Run, get: () => boolean): Run & { readonly isBusy: boolean }
function withBusyFlag(run: object, get: () => boolean): object {
  return Object.defineProperty(run, 'isBusy', { get })
}
