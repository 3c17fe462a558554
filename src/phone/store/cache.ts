import { computed, type Ref, shallowRef, type ShallowRef, watch } from 'vue'
import { cacheUtil } from '@/phone/core/http'

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other)

/** Skips the write when nothing changed, which is what most polling passes find. */
export function cacheIfChanged(key: string, value: unknown): void {
  if (!isSame(cacheUtil.get(key), value)) cacheUtil.set(key, value)
}

/** An equal value causes no render. */
export function setIfChanged<T>(state: ShallowRef<T>, value: T): void {
  if (!isSame(state.value, value)) state.value = value
}

/**
 * A value that is cached for each vehicle and swapped when `cachePrefix` changes. `read` turns what was cached,
 * or undefined, into the value.
 */
export function cachedPerVehicle<T>(
  cachePrefix: Readonly<Ref<string>>,
  name: string,
  read: (cached: unknown) => T,
) {
  // Computed, not watched: no store can see one vehicle's value beside another's.
  const current = computed(() =>
    shallowRef(read(cachePrefix.value ? cacheUtil.get(`${cachePrefix.value}/${name}`) : undefined)),
  )
  const state = computed(() => current.value.value)

  /** A late value for a vehicle that is no longer current goes to that vehicle's cache only. */
  function save(value: T, prefix = cachePrefix.value): void {
    if (prefix === cachePrefix.value) setIfChanged(current.value, value)
    if (prefix) cacheIfChanged(`${prefix}/${name}`, value)
  }
  return { state, save }
}

/** A value that isn't cached and is `empty` again when `cachePrefix` changes. */
export function resetPerVehicle<T>(cachePrefix: Readonly<Ref<string>>, empty: T): ShallowRef<T> {
  const state = shallowRef(empty)
  watch(cachePrefix, () => (state.value = empty), { flush: 'sync' })
  return state
}
