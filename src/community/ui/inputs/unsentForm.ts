import { computed, type MaybeRefOrGetter, toValue, watch } from 'vue'
import { parseJson } from '@/kit/data'
import { type UnsentOptions, useUnsentText } from './unsentText'

/**
 * Keeps a form's changes through an expired session and a reload, as `useUnsentText` does for one field. `read` makes
 * what is kept of the form, and reads it back.
 */
export function useUnsentForm<Content extends object>(
  key: string,
  form: MaybeRefOrGetter<Content>,
  read: (kept: unknown) => Content,
  options?: UnsentOptions,
) {
  const backup = useUnsentText(key, options)
  const current = (): string => JSON.stringify(read(toValue(form)))
  let stored: string | undefined
  let cleared = ''

  watch(current, (latest) => {
    if (stored !== undefined) backup.value = latest === stored ? '' : latest
  })

  return {
    /** Call when the form holds what the back-end has. What was left unsent then takes its place. */
    start(fill = (kept: Content): unknown => Object.assign(toValue(form), kept)): void {
      stored = current()
      if (backup.value) fill(read(parseJson(backup.value)))
    },
    isChanged: (): boolean => current() !== stored,
    /** Call when the form was sent or given up. */
    clear(): void {
      stored = current()
      cleared = backup.value
      // The next new entry may be kept there by now.
      if (cleared) backup.value = ''
    },
    /** For the `catch` of a request. A member who has left the form meanwhile finds it again. */
    bringBack(reason: unknown): never {
      if (cleared) backup.value = cleared
      throw reason
    },
  }
}

/**
 * A form that starts empty, kept as `useUnsentText` keeps one field: all of it comes back, or nothing. `read` makes the
 * form of what was kept, or of undefined. Its fields serve as `v-model`s; a list in it is replaced as a whole.
 */
export function useUnsentRecord<Form extends object>(
  key: MaybeRefOrGetter<string>,
  read: (kept: unknown) => Form,
  options?: UnsentOptions,
) {
  const backup = useUnsentText(key, options)
  const kept = computed(() => read(parseJson(backup.value)))
  const empty = read(undefined)

  const form = new Proxy(empty, {
    get: (_, field) => Reflect.get(kept.value, field),
    set(_, field, value) {
      const changed = JSON.stringify({ ...kept.value, [field]: value })
      backup.value = changed === JSON.stringify(empty) ? '' : changed
      return true
    },
  })
  /** Call when the form was sent or given up. */
  const clear = (): void => void (backup.value = '')

  return { form, clear }
}
