import { usePage } from '@/kit/pages'
import { preload, replace } from '@/community/core/routes'

const STEPS = ['questionnaire', 'questionnaire-content', 'questionnaire-set'] as const
type Step = (typeof STEPS)[number]

/** The steps replace one another and pass on only the questionnaire's id. They stay within the folder of their route. */
export function useSteps() {
  const { route, query } = usePage()
  const folder = route.startsWith('packageB/')
    ? '/packageB/publish/questionnaire'
    : '/user/publish/questionnaire'
  const qid = query.qid ?? ''
  const edit = query.edit ? 'true' : undefined

  // While a step's code loads, back would leave the editor without asking.
  for (const step of STEPS) void preload(`${folder}/${step}`)

  return {
    qid,
    isEdit: Boolean(edit && qid),
    problemRoute: `${folder}/questionnaire-type` as const,
    /** From a question's editor, whose `edit` is about the question and must not be passed on. */
    goToList: () => replace(`${folder}/questionnaire-content`, { query: { qid } }),
    go: (step: Step, id = qid) => replace(`${folder}/${step}`, { query: { qid: id, edit } }),
  }
}
