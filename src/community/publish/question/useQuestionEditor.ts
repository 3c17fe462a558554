import { watch } from 'vue'
import { onShow, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { queryOrder } from '@/community/api/payments'
import { type QuestionPayload, sendNormalQuestion } from '@/community/api/publishing'
import { openCashier, PayChannelScope, PayReturnRoute } from '@/community/cashier'
import { historyBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { usePickedReward } from '@/community/questions'
import { editorKinds } from '../editor/editorKinds'
import { useEditor } from '../editor/useEditor'
import type { Sent } from '../editor/useSending'

const OLDER_ROUTE = 'packageB/publish/quiz'

/** The editor's core with a bounty, which may have to be paid before the question appears. */
export function useQuestionEditor() {
  const picked = usePickedReward()
  const editor = useEditor(editorKinds.answer, { send, leavesAfterSaving: usePage().route === OLDER_ROUTE })
  const { form } = editor
  let openOrderId = ''

  async function send(question: QuestionPayload): Promise<Sent> {
    const { info, needPay, orderId, title, money, successTip, threadId } = await sendNormalQuestion(question)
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
      })
      openOrderId = orderId
      // A member who pays may never return here, and their next question must start empty.
      editor.dropBackup()
    }
    return { info, next }
  }

  /** The editor stays below the cashier. Once the question is paid, it must not be sent again. */
  const checkOrder = useAction(async () => {
    editor.resumeBackup()
    if (await queryOrder({ order_id: openOrderId })) {
      editor.dropBackup()
      editor.delForum()
      await historyBack()
    }
    openOrderId = ''
  })

  function toSelectReward(): Promise<unknown> {
    picked.updateSelectedReward({ ...form.reward })
    const { id: editType, score: editScore } = form.publishedReward
    return open('/packageB/publish/select-reward', {
      query: { isEdit: String(editor.isEdit), editType, editScore },
    })
  }

  watch(
    () => picked.selectedReward,
    (chosen) => (form.reward = { ...chosen }),
  )
  onShow(() => openOrderId && checkOrder())

  return { editor, toSelectReward }
}
