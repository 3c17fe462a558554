/*
 * Runs the form for one question, from loading to leaving. The address decides whether a stored
 * question is fetched or a blank one of the given kind is made. Saving checks the form, stores it
 * and leaves; closing asks first if there are unsaved changes. Both end in `leave`, which drops
 * the backup.
 */
import { reactive } from 'vue'
import { confirm, toast } from '@/kit/feedback'
import { getCurrentPages, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { addProblem, getProblemDetail, getProblemList } from '@/community/api/questionnaires'
import { readProblem } from '@/community/api/records/questionnaire'
import { historyBack } from '@/community/core/navigation/back'
import { recordSaver } from '@/community/ui/inputs/recordSaver'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { onPersonBack } from '@/community/ui/page/personBack'
import { useSteps } from '../steps'
import { newProblem, objectionTo, textOf } from './model'

/** One question of a questionnaire, new or stored. */
export function useProblemForm() {
  const { id, type } = usePage().query
  const { qid, goToList } = useSteps()
  const form = reactive(newProblem(type))
  // A new question is kept by its kind, so an unfinished choice question and an unfinished rating
  // don't overwrite each other.
  const unsent = useUnsentForm(`problem:${qid}:${id ?? type}`, form, readProblem)
  const store = recordSaver({
    list: async () => (await getProblemList({ id: qid })).problems,
    textOf,
    save: addProblem,
  })

  const stored = useRecord(async () => {
    // Fills the same reactive object, which the backup also holds, and does so before `start`, or
    // it would overwrite what a backup brings back.
    Object.assign(form, id ? await getProblemDetail({ id }) : newProblem(type))
    unsent.start()
    return form
  })

  function leave(): Promise<unknown> {
    unsent.clear()
    // After a reload the list of questions no longer lies below.
    return getCurrentPages().length > 1 ? historyBack() : goToList()
  }

  const save = useAction(async () => {
    const objection = objectionTo(form)
    if (objection) return toast(t(objection))
    const option = form.option.map(({ value, image }) => ({ value: value.trim(), image }))
    const is_required = form.is_required ? 1 : 0
    // The trimmed values and the address's `id` come after the spread so that they win over the
    // form's own. If storing throws, `leave` is not reached and the backup stays.
    toast(await store({ ...form, id, q_id: qid, title: form.title.trim(), option, is_required }))
    await leave()
  })

  async function closePage(): Promise<void> {
    // A running save leaves by itself, so closing now would go back twice.
    if (save.isBusy) return toast(t('surveyEditor.saving'))
    const isUnsaved = stored.data && unsent.isChanged()
    if (!isUnsaved || (await confirm({ title: t('surveyEditor.problem.askDiscard'), danger: true })))
      await leave()
  }

  onMemberLoad(() => stored.reload())
  onPersonBack(closePage)

  return { stored, form, save, closePage }
}
