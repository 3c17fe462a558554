import { failureText } from '@/kit/failure'
import { confirm, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import type { ReplyPayload } from '@/community/api/forumPosts'
import { Refused } from '@/community/core/http'
import { useInit } from '@/community/store'

/** The refused request, to be sent again for manual review. */
export type AuditAiRequest =
  /** An editor sends it itself, with `artificial` set, and decides where to go afterwards. */
  | { resend: () => void; is_comment?: false }
  | { rawData: ReplyPayload; is_comment: true; onSent?: () => void }

/**
 * Tells the writer that the automatic audit refused a text, and offers a manual review if the site has one. Returns
 * false for any other failure, which the caller shows.
 */
export function auditAi(reason: unknown, request?: AuditAiRequest): boolean {
  if (!(reason instanceof Refused) || Number(reason.details.is_ai) !== 1) return false
  if (request && useInit().config.artificial_audit) void offerReview(reason.message, request)
  else showContentRefusal(reason)
  return true
}

/** Tells the writer why a text was refused, and for which word. */
export function showContentRefusal({ message, details }: Refused): void {
  const word = details.word ? `“${details.word}”` : ''
  void confirm({
    title: t('audit.title'),
    content: t('audit.refused', { reason: message + word }),
    confirmText: t('audit.understood'),
    single: true,
  })
}

async function offerReview(info: string, request: AuditAiRequest): Promise<void> {
  const isWanted = await confirm({
    title: t('audit.title'),
    content: t('audit.offer', { reason: info }),
    confirmText: t('audit.askReview'),
  })
  if (!isWanted) return
  if (!request.is_comment) return request.resend()
  try {
    const { askForReview } = await import('./askForReview')
    toast(await askForReview(request.rawData))
  } catch (reason) {
    return toast(failureText(reason))
  }
  request.onSent?.()
}
