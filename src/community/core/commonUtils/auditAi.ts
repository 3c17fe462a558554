import { failureText } from '@/kit/failure'
import { confirm, toast } from '@/kit/feedback'
import { getCurrentPages, replace } from '@/kit/pages'
import { postAdd, type ReplyPayload } from '@/community/api/forumPosts'
import { type PublishPayload, sendNormalPost } from '@/community/api/publishing'
import { useInit } from '@/community/store/init'
import { Refused } from '../http'

/** What was sent, so that it can be sent again for a person to review. */
export type AuditAiRequest =
  { rawData: PublishPayload; is_comment?: false } | { rawData: ReplyPayload; is_comment: true }

const title = '内容违规'
/** So long the answer can be read before the editor closes. */
const NOTICE = 1000

/**
 * Tells the writer when the automatic audit refused a text, and offers a review by a person where the site has one.
 * False for any other failure: the caller shows it.
 */
export function auditAi(reason: unknown, request?: AuditAiRequest): boolean {
  if (!(reason instanceof Refused) || Number(reason.details.is_ai) !== 1) return false
  const { message, details } = reason

  if (request && useInit().config.artificial_audit) {
    void offerReview(message, request)
  } else {
    const word = details.word ? `“${details.word}”` : ''
    void confirm({
      title,
      content: `您提交的内容违规，请修改后提交\n原因：${message}${word}`,
      confirmText: '好的',
      single: true,
    })
  }
  return true
}

async function offerReview(info: string, request: AuditAiRequest): Promise<void> {
  const isWanted = await confirm({
    title,
    content: `检测到您提交的内容违规，请修改后发布，仍要发布可申请人工审核\n违规详情：${info}`,
    confirmText: '申请人工审核',
  })
  if (!isWanted) return
  const editor = getCurrentPages().at(-1)
  try {
    toast(await sendAgain(request))
  } catch (reason) {
    return toast(failureText(reason))
  }
  if (request.is_comment) return
  const { fid } = request.rawData
  setTimeout(() => {
    if (getCurrentPages().at(-1) !== editor) return
    void replace(fid ? `/packageA/forum-detail/normal?fid=${fid}` : '/packageA/ucard/ucard?forumType=1')
  }, NOTICE)
}

const sendAgain = (request: AuditAiRequest): Promise<string> =>
  request.is_comment
    ? postAdd({ ...request.rawData, artificial: 1 })
    : sendNormalPost({ ...request.rawData, artificial: 1 })
