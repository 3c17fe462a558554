import { watch } from 'vue'
import { onShow, onUnload, usePage } from '@/kit/pages'
import { type QuestionPayload, sendNormalQuestion } from '@/community/api/publishing'
import { openCashier, PayChannelScope, PayReturnRoute } from '@/community/cashier'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { usePickedReward } from '@/community/questions'
import { isMember } from '@/community/ui/viewer'
import { editorKinds } from '../editor/editorKinds'
import type { Sent } from '../editor/newPost'
import { useEditor } from '../editor/useEditor'

const OLDER_ROUTE = 'packageB/publish/quiz'

/** The editor's core with a bounty, which may have to be paid before the question appears. */
export function useQuestionEditor(objection: () => string | undefined) {
  const picked = usePickedReward()
  const leavesAfterSaving = usePage().route === OLDER_ROUTE
  const editor = useEditor(editorKinds.answer, { send, objection, leavesAfterSaving })
  const { form } = editor
  let isPaying = false

  async function send(question: QuestionPayload, first?: object): Promise<Sent> {
    const sent = await sendNormalQuestion(question, first)
    const { info, needPay, orderId, title, money, successTip, threadId } = sent
    if (!needPay) return { info, id: threadId }

    async function next(): Promise<void> {
      await openCashier({
        orderId,
        type: 'question',
        storeName: title,
        isType: PayChannelScope.tokenOnly,
        toPage: PayReturnRoute.question,
        fid: question.fid,
        totalPrice: money,
        successTip,
        questionId: threadId,
        unsentKey: editor.backupKey,
      })
      isPaying = true
    }
    return { info, next }
  }

  function toSelectReward(): Promise<unknown> {
    picked.updateSelectedReward({ ...form.reward })
    const { id: editType, score: editScore } = form.publishedReward
    return open('/packageB/publish/select-reward', {
      query: { isEdit: String(editor.isEdit), editType, editScore, ...wayBack() },
    })
  }

  watch(picked.startReward(), (chosen) => (form.reward = { ...chosen }))
  onShow(() => (isPaying = false))
  watch(isMember, () => (isPaying = false), { flush: 'sync' })
  // Paying closes the editor, and the next question starts empty. An expired session or a reload at the cashier must
  // leave the unpaid one in its backup, which the cashier then drops.
  onUnload(() => isPaying && editor.dropBackup())

  return { editor, toSelectReward }
}
