import { computed, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { answerProblem, getProblemList, getQuestionnaireDetail } from '@/community/api/questionnaires'
import type { QuestionnaireProblem } from '@/community/api/records/questionnaire'
import { cutText } from '@/community/core/format'
import { historyBack } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { onAnotherWriter, useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { useDelay } from '@/community/ui/page/delay'
import { onPersonBack } from '@/community/ui/page/personBack'
import { firstMissing, type QuestionnaireAnswer, readAnswers } from './model'

const TITLE_LENGTH = 8
const NOTICE_MS = 1000

/** A member's answers to a questionnaire, new or changed. `showMissing` points at a required one that is left open. */
export function useAnswering(showMissing: (problem: QuestionnaireProblem) => void) {
  const { id = '', edit } = usePage().query
  const later = useDelay()
  const answers = ref<QuestionnaireAnswer[]>([])
  const isAnonymous = ref(false)
  const isSubmitted = ref(false)
  const unsent = useUnsentForm(`answers:${id}`, () => answers.value)

  const questionnaire = useRecord(() => getQuestionnaireDetail({ id }))
  const problems = useRecord(async () => {
    const sheet = await getProblemList({ id })
    answers.value = edit
      ? sheet.problems.map(({ id, check_value }) => ({ pid: id, answer: check_value }))
      : []
    isAnonymous.value = sheet.is_anonymous
    const kept = unsent.start()
    if (kept) answers.value = readAnswers(kept)
    return sheet.problems
  })

  const title = computed(() => {
    const whole = questionnaire.data?.title ?? ''
    return whole.length > TITLE_LENGTH ? `${cutText(whole, TITLE_LENGTH)}...` : whole
  })

  const showResults = () => replace('/packageB/question/answer', { query: { id } })

  const submit = useAction(async () => {
    if (isSubmitted.value) return
    const missing = firstMissing(problems.data ?? [], answers.value)
    if (missing) {
      showMissing(missing)
      return toast(t('survey.required'))
    }
    const sheet = { q_id: id, answer: JSON.stringify(answers.value), is_edit: edit ? 1 : undefined } as const
    toast(await answerProblem({ ...sheet, is_anonymous: isAnonymous.value ? 1 : 0 }))
    isSubmitted.value = true
    unsent.settle()
    later(NOTICE_MS, showResults)
  })

  function closePage(): Promise<unknown> {
    unsent.settle()
    return edit || isSubmitted.value ? showResults() : historyBack()
  }

  onMemberLoad(() => Promise.all([questionnaire.reload(), problems.reload()]))
  onAnotherWriter(() => problems.restart())
  onPersonBack(closePage)

  return { questionnaire, problems, title, answers, isAnonymous, isSubmitted, submit, closePage }
}
