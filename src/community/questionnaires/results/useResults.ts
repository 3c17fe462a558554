/*
 * Loads a questionnaire with the member's own answers and, as a separate record, its statistics,
 * and offers to change or delete those answers. Both records are loaded again when the member is
 * loaded and when changed answers to this questionnaire are announced on the bus.
 */
import { computed, ref } from 'vue'
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { usePage } from '@/kit/pages'
import { afterRefusal, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import {
  deleteAnswerQuestion,
  getCensus,
  getProblemList,
  getQuestionnaireDetail,
} from '@/community/api/questionnaires'
import { isQuestionnaireExpire } from '@/community/api/records/questionnaire'
import { replaceOrReturn } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { isViewer } from '@/community/ui/viewer'

const CREATOR_ONLY = 1
export const Tab = { mine: 0, all: 1 }

/** The member's own answers to a questionnaire, and the statistics of all. */
export function useResults() {
  const { id = '' } = usePage().query
  const later = useDelay()
  const tab = ref(Tab.mine)

  const results = useRecord(async () => {
    const [questionnaire, own] = await Promise.all([getQuestionnaireDetail({ id }), getProblemList({ id })])
    // A creator who has not answered has nothing under "mine". This runs on each reload too, but
    // never switches back.
    if (!questionnaire.is_answer && isViewer(questionnaire.uid)) tab.value = Tab.all
    return { questionnaire, own }
  })
  const census = useRecord(() => getCensus({ id }))

  const isCreator = computed(() => isViewer(results.data?.questionnaire.uid))
  // True as well until the questionnaire has loaded, since is_show is still undefined then.
  const areResultsVisible = computed(
    () => results.data?.questionnaire.is_show !== CREATOR_ONLY || isCreator.value,
  )

  /** A closed questionnaire takes neither answers nor changes. */
  const isClosed = computed(() => results.data && isQuestionnaireExpire(results.data.questionnaire))

  const delAnswer = useAction(async () => {
    const questionnaire = results.data?.questionnaire
    if (!questionnaire || !(await confirm({ title: t('survey.results.askDelete'), danger: true }))) return
    toast(await deleteAnswerQuestion({ q_id: id }).catch(afterRefusal(results.reload)))
    // The loaded record is corrected in place, without another request: a post_count of 5 becomes
    // 4.
    Object.assign(questionnaire, { is_answer: false, post_count: questionnaire.post_count - 1 })
    later(NOTICE_MS, () =>
      replaceOrReturn('/packageA/post-page/post-page', { query: { id: questionnaire.thread } }),
    )
  })

  function editAnswer(): Promise<unknown> {
    // The answering page only tests whether edit is non-empty, so the text "false" would also mean
    // a change; undefined is what stands for new answers.
    const edit = results.data?.questionnaire.is_answer ? 'true' : undefined
    return replace('/packageB/question/questionnaire', { query: { id, edit } })
  }

  const reload = () => Promise.all([results.reload(), census.reload()])

  // Whoever goes back while changed answers are on their way sees them here once they have arrived.
  bus.on('postChanged', (post, { question }) => {
    // Before the questionnaire has loaded, its thread is unknown and defaults to the announced
    // post, so the comparison holds and the reload isn't missed.
    const { thread = post } = results.data?.questionnaire ?? {}
    if (post === thread && question?.is_answer) void reload()
  })
  onMemberLoad(reload)

  return { tab, results, census, isCreator, areResultsVisible, isClosed, editAnswer, delAnswer }
}
