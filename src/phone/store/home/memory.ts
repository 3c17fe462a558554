import { shallowRef, type ShallowRef } from 'vue'
import { cacheUtil } from '@/phone/core/http'

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other)

/** Keeps a value for the next start, and leaves the storage alone when nothing changed. */
export function remember(key: string, value: unknown): void {
  if (isSame(cacheUtil.get(key), value)) return
  try {
    cacheUtil.set(key, value)
  } catch (reason) {
    console.warn('The phone has no room for', key, reason)
  }
}

/** The same answer again draws nothing anew. */
export function replace<T>(state: ShallowRef<T>, value: T): void {
  if (!isSame(state.value, value)) state.value = value
}

export type VehicleMemory = ReturnType<typeof createVehicleMemory>

/** State that belongs to one vehicle at a time. */
export function createVehicleMemory() {
  /** Where the phone keeps the vehicle's records; "" without a vehicle. */
  let folder = ''
  const changes: (() => void)[] = []

  /** Kept under the vehicle's own keys. `read` makes the value out of what was stored, or the empty one. */
  function kept<T>(name: string, read: (stored: unknown) => T) {
    const state = shallowRef(read(undefined))
    changes.push(() => (state.value = read(folder ? cacheUtil.get(`${folder}/${name}`) : undefined)))

    /** A late value may belong to a vehicle that is no longer shown: then only its keys get it. */
    function save(value: T, owner = folder): void {
      if (owner === folder) replace(state, value)
      if (owner) remember(`${owner}/${name}`, value)
    }
    return { state, save }
  }

  /** Empty again whenever the vehicle changes. */
  function passing<T>(empty: T) {
    const state = shallowRef(empty)
    changes.push(() => (state.value = empty))
    return state
  }

  return {
    kept,
    passing,
    folder: () => folder,
    open(next: string): void {
      folder = next
      changes.forEach((change) => change())
    },
  }
}
