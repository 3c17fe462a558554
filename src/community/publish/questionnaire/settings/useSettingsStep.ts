/*
 * Holds the settings of a questionnaire and publishes it with them. Loading fetches the record,
 * fills the form from it when editing, and then makes sure the chosen scope is one the
 * questionnaire can have. The page reads texts and rights computed from the form, the account and
 * the site. After publishing, `isPublished` blocks sending and closing until the delayed move to
 * the list.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { choose, toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getUserComSitePower } from '@/community/api/publishing'
import { getQuestionnaireDetail, setQuestionnaire } from '@/community/api/questionnaires'
import { joinNames } from '@/community/core/format'
import { noBoard, useAccount, useInit, usePickedBoard } from '@/community/store'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { onPersonBack } from '@/community/ui/page/personBack'
import { kinds } from '../../kinds'
import { entriesOf, type People } from '../../people/model'
import { pickInOrganisation, Purpose } from '../../people/pick'
import { showInList } from '../../showInList'
import { useSteps } from '../steps'
import { accessPermissions, readSettings, settingsOf, storedPeople } from './model'

/** The last step: who may answer, until when and how. Sending it publishes the questionnaire. */
export function useSettingsStep() {
  const { qid, isEdit, go } = useSteps()
  const init = useInit()
  const account = useAccount()
  const later = useDelay()
  const form = reactive(readSettings({}))
  // Stays unset until people are picked on this page; the form itself keeps only their ids.
  const pickedPeople = shallowRef<People>()
  const isPublished = ref(false)
  const unsent = useUnsentForm(`questionnaireSettings:${qid}`, form, readSettings)

  const sitePower = useRecord(() => getUserComSitePower({ t_type: 2 }), { quiet: true })
  const stored = useRecord(async () => {
    const known = await getQuestionnaireDetail({ id: qid })
    // A new questionnaire skips this and stays with the defaults or its backup.
    if (isEdit) Object.assign(form, readSettings(known))
    unsent.start()
    // Runs after `start`, so that a scope from a backup is checked too. Without a board, scope 3
    // is not among 0, 4 and 5 and falls back to 0, everybody.
    if (!accessPermissions(known.fid !== '').some(({ value }) => value === form.power_choose))
      form.power_choose = 0
    return known
  })

  // Until the record has loaded, the board is not offered.
  const scopes = computed(() => accessPermissions(Boolean(stored.data?.fid)))
  const isOrganisation = computed(() => init.getHaveEmpower('company_weixin'))

  /** Which of the further switches the member may set. */
  const rights = computed(() => {
    const { anonymous, result_edit } = account.userPower.questionnaire_power
    // Before the site's rights arrive these are undefined, so the switches that depend on them
    // stay withheld.
    const { message_push, close_comment, nameless_comment } = sitePower.data ?? {}
    const { nameless_open } = init.config
    return {
      anonymous: anonymous && nameless_open,
      editing: result_edit,
      push: message_push,
      closingReplies: close_comment,
      anonymousReplies: nameless_comment && nameless_open,
    }
  })

  const scopeText = computed(() =>
    t(
      `editor.audience.${scopes.value.find(({ value }) => value === form.power_choose)?.name ?? 'everybody'}`,
    ),
  )

  // Names are known only for people picked here. Ids from the record or a backup give just the two
  // counts, and no ids at all give an empty text.
  const showSeeList = computed(() => {
    const [departments, users] = [form.answer_department_power.length, form.answer_uid_power.length]
    if (pickedPeople.value) return joinNames(entriesOf(pickedPeople.value).map(({ name }) => name))
    return departments + users ? t('editor.people.chosenInTree', { departments, users }) : ''
  })

  async function chooseScope(): Promise<void> {
    const entries = scopes.value.map(({ name }) => t(`editor.audience.${name}`))
    const index = await choose({ title: t('surveyEditor.set.scope'), entries })
    // When no entry was chosen, -1 finds nothing and the scope stays as it was.
    form.power_choose = scopes.value[index ?? -1]?.value ?? form.power_choose
  }

  async function chooseResults(): Promise<void> {
    const entries = [t('surveyEditor.set.results.0'), t('surveyEditor.set.results.1')]
    // The index itself is the setting, and 0 is a real choice, so only a missing answer keeps the
    // old value.
    form.is_show = (await choose({ title: t('surveyEditor.set.results'), entries })) ?? form.is_show
  }

  async function toSeeScope(): Promise<void> {
    // Earlier picks go before the stored ids, as they still have their names.
    const people = await pickInOrganisation(Purpose.audience, pickedPeople.value ?? storedPeople(form))
    if (!people) return
    pickedPeople.value = people
    form.answer_department_power = people.departments.map(({ id }) => id)
    form.answer_uid_power = people.users.map(({ uid }) => uid)
  }

  const publish = useAction(async () => {
    // The second condition stops another tap from publishing again while the notice is showing.
    if (!stored.data || isPublished.value) return
    const { fid } = stored.data
    toast(await setQuestionnaire({ id: qid, ...settingsOf(form, isOrganisation.value) }))
    // Set only once the request has succeeded, so after a failure the member can try again.
    isPublished.value = true
    unsent.clear()
    // Clears the board kept for the next editor, which would otherwise open with this
    // questionnaire's.
    usePickedBoard().setNextBoard(kinds.question.slot, noBoard())
    later(NOTICE_MS, () => showInList(kinds.question, fid))
  })

  // Remains true after the request ends, up to the moment the page is left.
  const isBusy = computed(() => publish.isBusy || isPublished.value)

  async function closePage(): Promise<void> {
    // The move to the list is already scheduled, and going back now would collide with it.
    if (isPublished.value) return
    if (publish.isBusy) return toast(t('editor.publishing'))
    // A new questionnaire keeps its settings while a question is added. An edit can be given up from the title step.
    if (isEdit) unsent.clear()
    await go(isEdit ? 'questionnaire' : 'questionnaire-content')
  }

  // Loaded side by side, so the form need not wait for the site's rights.
  onMemberLoad(() => Promise.all([stored.reload(), sitePower.reload()]))
  onPersonBack(closePage)

  const state = reactive({ isEdit, isBusy, isOrganisation, rights, scopeText, showSeeList })
  return { stored, form, state, chooseScope, chooseResults, toSeeScope, publish, closePage }
}
