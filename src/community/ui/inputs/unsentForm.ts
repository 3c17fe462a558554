import { watch } from 'vue'
import { parseJson } from '@/kit/data'
import { type UnsentOptions, useUnsentText, useWriterId } from './unsentText'

/** Runs when somebody else logs in, but not when a member's session expires and returns. */
export function onAnotherWriter(run: () => unknown): void {
  watch(useWriterId(), (_, previous) => previous && run())
}

/** Keeps a form's changes through an expired session and a reload, as `useUnsentText` does for one field. */
export function useUnsentForm(key: string, form: () => unknown, options?: UnsentOptions) {
  const backup = useUnsentText(key, options)
  const current = (): string => JSON.stringify(form())
  let stored: string | undefined

  watch(current, (latest) => {
    if (stored !== undefined) backup.value = latest === stored ? '' : latest
  })

  return {
    /** Call when the form holds what the back-end has. Returns the form as it was left unsent, if it was. */
    start(): unknown {
      stored = current()
      return parseJson(backup.value)
    },
    isChanged: (): boolean => current() !== stored,
    /** Call when the form was sent or given up. */
    settle(): void {
      stored = current()
      backup.value = ''
    },
  }
}
