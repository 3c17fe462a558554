import { failureText } from '@/kit/failure'
import { confirm, toast } from '@/kit/feedback'
import { getCurrentPages } from '@/kit/pages'
import { t } from '@/kit/text'
import { postAdd, type ReplyPayload } from '@/community/api/forumPosts'
import { type PublishPayload, sendNormalPost } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import { replace } from '@/community/core/routes'
import { useInit } from '@/community/store'

/** The refused request, to be sent again for manual review. */
export type AuditAiRequest =
  | { rawData: PublishPayload; is_comment?: false }
  | { rawData: ReplyPayload; is_comment: true; onSent?: () => void }

const EDITOR_CLOSE_DELAY_MS = 1000

/**
 * Tells the writer that the automatic audit refused a text, and offers a manual review if the site has one. Returns
 * false for any other failure, which the caller shows.
 */
export function auditAi(reason: unknown, request?: AuditAiRequest): boolean {
  if (!(reason instanceof Refused) || Number(reason.details.is_ai) !== 1) return false
  const { message, details } = reason

  if (request && useInit().config.artificial_audit) {
    void offerReview(message, request)
  } else {
    const word = details.word ? `“${details.word}”` : ''
    void confirm({
      title: t('audit.title'),
      content: t('audit.refused', { reason: message + word }),
      confirmText: t('audit.understood'),
      single: true,
    })
  }
  return true
}

async function offerReview(info: string, request: AuditAiRequest): Promise<void> {
  const isWanted = await confirm({
    title: t('audit.title'),
    content: t('audit.offer', { reason: info }),
    confirmText: t('audit.askReview'),
  })
  if (!isWanted) return
  const editor = getCurrentPages().at(-1)
  try {
    toast(await sendAgain(request))
  } catch (reason) {
    return toast(failureText(reason))
  }
  if (request.is_comment) return request.onSent?.()
  const { fid } = request.rawData
  setTimeout(() => {
    if (getCurrentPages().at(-1) !== editor) return
    if (fid) void replace('/packageA/forum-detail/normal', { query: { fid } })
    else void replace('/packageA/ucard/ucard', { query: { forumType: 1 } })
  }, EDITOR_CLOSE_DELAY_MS)
}

const sendAgain = (request: AuditAiRequest): Promise<string> =>
  request.is_comment
    ? postAdd({ ...request.rawData, artificial: 1 })
    : sendNormalPost({ ...request.rawData, artificial: 1 })
