import { reactive, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { asRecord } from '@/kit/data'
import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { flag, record, text } from '@/kit/fields'
import { getCurrentPages, onUnload, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getForumClassList, getForumSend } from '@/community/api/boards'
import {
  addQuestionnaire,
  getQuestionnaireDetail,
  getQuestionnaireList,
} from '@/community/api/questionnaires'
import type { QuestionnaireRecord } from '@/community/api/records/questionnaire'
import { historyBack } from '@/community/core/navigation/back'
import { noBoard, type SelectedForum, useDraft, usePickedBoard } from '@/community/store'
import { recordSaver } from '@/community/ui/inputs/recordSaver'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { onPersonBack } from '@/community/ui/page/personBack'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { boardOf, readBoard } from '../editor/form'
import { keepBoard, openedBoard } from '../editor/lastBoard'
import { onTextChange } from '../editor/text'
import { askToSave } from '../editor/useLeaving'
import { confirmBoard } from '../editor/useSending'
import { boardWords, kinds } from '../kinds'
import { useSteps } from './steps'

const BUSY_RING_MS = 500

const readForm = record({
  id: text,
  title: text,
  content: text,
  image: text,
  cover_mode: (mode) => text(mode) || 'left_and_right',
  draft: flag,
})
const readContent = (kept: unknown) => ({ ...readForm(kept), board: readBoard(asRecord(kept).board) })

const textOf = ({ title, content }: Pick<QuestionnaireRecord, 'title' | 'content'>) => `${title}\n${content}`

/** The record names its board and class by id alone, and after a reload the store has lost their names. */
async function storedBoard(
  { fid, class_id }: QuestionnaireRecord,
  picked: SelectedForum,
): Promise<SelectedForum> {
  if (!fid) return noBoard()
  // The general class is no class to the back-end.
  if (picked.fid === fid && Number(picked.tid ?? 0) === Number(class_id)) return picked
  const [groups, classes] = await Promise.all([
    getForumSend(),
    // Refused if the board's classes were deleted meanwhile.
    class_id ? getForumClassList(fid).catch(() => []) : [],
  ])
  const board = groups.flatMap(({ child_list }) => child_list).find(({ id }) => id === fid)
  return {
    fid,
    fname: board?.name ?? boardWords().board,
    tid: class_id,
    tname: classes.find(({ id }) => id === class_id)?.name ?? '',
  }
}

/** A questionnaire's title, description, cover and board. */
export function useTitleStep() {
  const { query } = usePage()
  const { qid, isEdit, go } = useSteps()
  const drafts = useDraft()
  const later = useDelay()
  const picked = usePickedBoard()
  const board = picked.startBoard(kinds.question.slot)
  const form = reactive(readForm({}))
  /** What was last saved. */
  let saved = { id: '', text: '' }
  const isLeaving = ref(false)
  const unsent = useUnsentForm(`questionnaire:${qid}`, () => ({ ...form, board: board.value }), readContent)
  const store = recordSaver({
    list: () => getQuestionnaireList({ is_draft: 1 }),
    textOf,
    save: addQuestionnaire,
  })

  const stored = useRecord(async () => {
    const known = qid ? await getQuestionnaireDetail({ id: qid }) : undefined
    board.value = known ? await storedBoard(known, board.value) : openedBoard(board.value, query.fid)
    Object.assign(form, readForm(known))
    unsent.start(({ board: kept, ...fields }) => {
      Object.assign(form, fields)
      // The draft of an earlier editor may have been revised since. After a reload or a new login, no page lies below.
      if (!qid && getCurrentPages().length > 1) form.id = ''
      if (known || !board.value.fid) board.value = kept
    })
    return form
  })

  const send = useAction(async (intent: 'next' | 'save' | 'saveAndLeave') => {
    if (isLeaving.value || !stored.data) return
    if (!form.title) return toast(t('surveyEditor.noTitle'))
    if (!form.content) return toast(t('surveyEditor.noDescription'))
    const isNext = intent === 'next'
    if (isNext && form.id && !isEdit && !unsent.isChanged()) return go('questionnaire-content', form.id)
    const { fid, tid: class_id } = board.value
    if (!(await confirmBoard(fid))) return

    // A draft stays in the draft box until it is published.
    const isDraft = !isNext || (form.draft && !isEdit)
    const body = { ...form, id: form.id || undefined, fid, class_id, draft: isDraft ? 1 : undefined }
    const { id, info } = await store(body)
    Object.assign(form, { id: form.id || id, draft: isDraft })
    saved = { id: form.id, text: textOf(form) }
    unsent.clear()
    isLeaving.value = intent !== 'save'
    await delay(BUSY_RING_MS)
    if (!isNext || !isEdit) toast({ text: info, icon: 'success', duration: NOTICE_MS })
    if (isNext) later(NOTICE_MS, () => go(isEdit ? 'questionnaire-set' : 'questionnaire-content', form.id))
    if (intent === 'saveAndLeave') later(NOTICE_MS, leave)
  })

  /** Whether nothing is lost by leaving. What was stored, but not as a draft, is in no list until it is published. */
  const isKept = (): boolean => !unsent.isChanged() && (!form.id || form.draft || isEdit)

  function leave(): Promise<unknown> {
    board.value = noBoard()
    unsent.clear()
    return historyBack()
  }

  async function closePage(): Promise<unknown> {
    if (isLeaving.value) return
    if (send.isBusy) return toast(t('surveyEditor.saving'))
    const hasContent = form.title || form.content || form.image || board.value.fid
    if (!stored.data || !hasContent || (form.id && isKept())) return leave()
    const isWanted = await askToSave()
    if (isWanted !== undefined) return isWanted ? send('saveAndLeave') : leave()
  }

  /** Asks before a draft takes the place of unsaved content. */
  async function mayReplace(): Promise<boolean> {
    const isWanted = isKept() ? false : await askToSave()
    if (isWanted) await send('save')
    if (isWanted === false) unsent.clear()
    return isWanted === false || isKept()
  }

  watch(
    () => stored.data && board.value,
    (shown) => shown && keepBoard(shown),
  )
  onMemberLoad(() => {
    const source = (query.edit || query.draft) && !qid && drafts.reEditMyPost
    if (!source) return stored.reload()
    // With its id in the address, the questionnaire survives a reload.
    drafts.setReEditMyPost('')
    board.value = boardOf(source)
    return go('questionnaire', 'qid' in source ? source.qid : source.id)
  })
  onTextChange(form, (isEmptied) => {
    if (isEmptied && !qid) form.id = ''
    // Whoever undoes that goes on with the draft.
    if (!form.id && textOf(form) === saved.text) form.id = saved.id
  })
  // After its draft is deleted, what still shows here is a new questionnaire.
  bus.on('questionnaireRemoved', (id) => {
    if (id === saved.id) saved.id = ''
    if (id === form.id) Object.assign(form, { id: '', draft: false })
  })
  onPersonBack(closePage)
  // The other steps take this one's place, and may lead back to it.
  onUnload(() => picked.setNextBoard(kinds.question.slot, board.value))

  return { stored, form, board, isEdit, isLeaving, send, closePage, mayReplace }
}
