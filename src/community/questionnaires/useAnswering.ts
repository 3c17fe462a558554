import { computed, reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { usePage } from '@/kit/pages'
import { showFailure, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { answerProblem, getProblemList, getQuestionnaireDetail } from '@/community/api/questionnaires'
import type { QuestionnaireProblem } from '@/community/api/records/questionnaire'
import { cutText } from '@/community/core/format'
import { Refused } from '@/community/core/http'
import { historyBack } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { onPersonBack } from '@/community/ui/page/personBack'
import { firstMissing, readAnswerForm } from './model'

const TITLE_LENGTH = 8

/** A member's answers to a questionnaire, new or changed. `showMissing` points at a required one that is left open. */
export function useAnswering(showMissing: (problem: QuestionnaireProblem) => void) {
  const { id = '', edit } = usePage().query
  const later = useDelay()
  const form = reactive(readAnswerForm({}))
  const isSubmitted = ref(false)
  const unsent = useUnsentForm(`answers:${id}`, form, readAnswerForm)

  const questionnaire = useRecord(() => getQuestionnaireDetail({ id }))
  const problems = useRecord(async () => {
    const sheet = await getProblemList({ id })
    form.answers = edit ? sheet.problems.map(({ id, check_value }) => ({ pid: id, answer: check_value })) : []
    form.isAnonymous = sheet.is_anonymous
    unsent.start()
    return sheet.problems
  })

  const title = computed(() => {
    const whole = questionnaire.data?.title ?? ''
    return whole.length > TITLE_LENGTH ? `${cutText(whole, TITLE_LENGTH)}...` : whole
  })

  /** A tick stays in reach if the creator has since forbidden anonymity, so that it can be taken back. */
  const offersAnonymity = computed<boolean>(
    (wasOffered) => Boolean(wasOffered || questionnaire.data?.is_anonymous) || form.isAnonymous,
  )

  const showResults = () => replace('/packageB/question/answer', { query: { id } })

  const submit = useAction(async () => {
    if (isSubmitted.value) return
    const missing = firstMissing(problems.data ?? [], form.answers)
    if (missing) {
      showMissing(missing)
      return toast(t('survey.required'))
    }
    await send()
    unsent.clear()
    isSubmitted.value = true
    later(NOTICE_MS, showResults)
  })

  async function send(): Promise<void> {
    const sheet = { q_id: id, answer: JSON.stringify(form.answers), is_edit: edit ? 1 : undefined } as const
    try {
      toast(await answerProblem({ ...sheet, is_anonymous: form.isAnonymous ? 1 : 0 }))
    } catch (reason) {
      // The answers may have arrived although the response was lost, and can't be submitted twice.
      if (edit || !(await getQuestionnaireDetail({ id })).is_answer) throw reason
      if (reason instanceof Refused) showFailure(reason)
    }
  }

  function closePage(): Promise<unknown> {
    // Answers that are on their way come back if they never arrive.
    if (!submit.isBusy) unsent.clear()
    return edit || isSubmitted.value ? showResults() : historyBack()
  }

  onMemberLoad(async () => {
    await Promise.all([questionnaire.reload(), problems.reload()])
    // Guests are offered the questions, also those who turn out to have answered them.
    if (!edit && questionnaire.data?.is_answer) later(0, showResults)
  })
  onPersonBack(closePage)

  return { questionnaire, problems, title, form, offersAnonymity, isSubmitted, submit, closePage }
}
