import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { forgetToast, hasJustTold } from '@/kit/feedback/notices'
import { t } from '@/kit/text'
import '@/kit/texts'

const TOAST_DURATION_MS = 2000

let handler = (reason: unknown): void =>
  toast({ text: failureText(reason, t('kit.actionFailed')), duration: TOAST_DURATION_MS })

/** Shows a failure the app's own way, by default as a toast. A person's own cancel shows nothing. */
export function showFailure(reason: unknown): void {
  handler(reason)
}

/**
 * For a load whose old data stays. What became of a change is often followed by a reload, whose failure would seem to take
 * it back. One with a remedy is shown: a lapsed login would otherwise stay unknown, however often the change is tried.
 */
export function showLoadFailure(reason: unknown): void {
  if (!remedyFor(reason) && hasJustTold()) return
  showFailure(reason)
  // The next load may be for something else, such as another word that is searched for.
  forgetToast()
}

/** Called once at the start by an app that shows failures differently. */
export function setFailureHandler(show: (reason: unknown) => void): void {
  handler = show
}

/** The way out of a failure that a retry can't mend, such as a login after a lapsed session. */
export interface Remedy {
  text: string
  run(): void
}

let findRemedy: ((reason: unknown) => Remedy | undefined) | undefined

export function remedyFor(reason: unknown): Remedy | undefined {
  return findRemedy?.(reason)
}

/** Called once at the start by an app that has such failures. */
export function setRemedies(find: typeof remedyFor): void {
  findRemedy = find
}
