import { failureText, isCancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import type { Remedy } from '@/kit/state'
import { t } from '@/kit/text'
import { needsLogin, Refused } from '@/community/core/http'
import { hasLeftLogin, navToLoginUrl } from '@/community/core/login'
import { auditAi, type AuditAiRequest, showContentRefusal } from './auditAi'

const LOGIN_REDIRECT_DELAY_MS = 1000
const CONTENT_REFUSED = 400

/**
 * Shows why a request failed, and opens the login if it needs one. Publishing pages pass the request as `sent`, so that
 * a text refused by the automatic audit can be submitted for manual review.
 */
export function showFailure(reason: unknown, sent?: AuditAiRequest): void {
  if (isCancelled(reason) || auditAi(reason, sent)) return
  toast(failureText(reason, t('failure.network')))
  if (needsLogin(reason) && !hasLeftLogin()) setTimeout(navToLoginUrl, LOGIN_REDIRECT_DELAY_MS)
}

/** For what a person has made, which may be refused for its content also where no automatic audit says so. */
export function showContentFailure(reason: unknown): void {
  const isContentRefused = reason instanceof Refused && reason.code === CONTENT_REFUSED && !needsLogin(reason)
  if (isContentRefused) showContentRefusal(reason)
  else showFailure(reason)
}

/** What a record or a list offers when its load needs a login. The login returns to the page, which then loads anew. */
export function loginRemedy(reason: unknown): Remedy | undefined {
  return needsLogin(reason) ? { text: t('failure.logIn'), run: navToLoginUrl } : undefined
}
