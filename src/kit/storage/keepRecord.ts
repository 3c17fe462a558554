import { watch } from 'vue'
import { isRecord, parseJson } from '@/kit/data'
import { whenIdle } from '@/kit/delay'
import type { TextStorage } from './browserStorage'

/** While another document's change is being taken over: written back, it could undo that document's next one. */
let isFollowing = false

/** Keeps fields of a reactive record in storage, and takes over what other documents change there. */
export function keepRecord(
  record: object,
  storage: TextStorage,
  key: string,
  fields = Object.keys(record),
): void {
  let stored = storage.get(key)
  mergeKnown(record, parseJson(stored ?? ''))

  function keep(): void {
    const text = JSON.stringify(
      Object.fromEntries(fields.map((field) => [field, Reflect.get(record, field)])),
    )
    if (isFollowing || text === stored) return
    stored = text
    storage.set(key, text)
  }
  // On a first start, the next document must find this one's device id, or it would make up its own.
  if (stored === null) keep()
  // Watching every field takes a while, and no start should wait for it. What changes until then is kept, too.
  void whenIdle().then(() => watch(record, keep, { deep: true, flush: 'sync', immediate: true }))

  addEventListener('storage', ({ key: changed, newValue }) => {
    if (changed !== key) return
    stored = newValue
    isFollowing = true
    mergeKnown(record, parseJson(newValue ?? ''))
    isFollowing = false
  })
}

/** Merges values into the target, skipping fields that are missing or have another type. */
export function mergeKnown(target: object, source: unknown): void {
  if (!isRecord(source)) return
  for (const [key, known] of Object.entries(target)) {
    const value = source[key]
    if (isRecord(known)) mergeKnown(known, value)
    else if (typeof value === typeof known) Reflect.set(target, key, value)
  }
}
