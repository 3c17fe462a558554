import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { auditAi, type AuditAiRequest } from './auditAi'
import { Refused } from '@/community/core/http'
import { navToLoginUrl } from '@/community/core/loginWay'

/** So long the reason can be read before the login page comes. */
const NOTICE = 1000

/**
 * Tells the user why something didn't work: `sign().then(toast, showFailure)`. Publishing pages add what they sent, so
 * that a person can review what the automatic audit has refused.
 */
export function showFailure(reason: unknown, sent?: AuditAiRequest): void {
  if (auditAi(reason, sent)) return
  toast(failureText(reason, t('failure.network')))
  if (reason instanceof Refused && Number(reason.details.need_login)) setTimeout(navToLoginUrl, NOTICE)
}
