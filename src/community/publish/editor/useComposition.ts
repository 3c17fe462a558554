import { reactive, ref, watch } from 'vue'
import { asRecord, asRecords, parseJson } from '@/kit/data'
import { confirm } from '@/kit/feedback'
import { flag, record, text } from '@/kit/fields'
import { getCurrentPages, usePage } from '@/kit/pages'
import { t } from '@/kit/text'
import { type Goods, type SelectedForum, useDraft, usePickedBoard, usePickedGoods } from '@/community/store'
import { VIDEO_TITLE } from '@/community/ui/post/postKinds'
import { readAttempts } from './attempts'
import type { EditorKind } from './editorKinds'
import { boardOf, type EditorForm, formOf, hasContent, readBoard, readForm, type Source } from './form'
import { keepBoard, openedBoard } from './lastBoard'
import type { Composition } from './payload'
import { editable } from './text'
import { forgetBackups, useBackup } from './useBackup'

const readGoods = (value: unknown): Goods[] =>
  asRecords(value).map((goods) => ({ ...goods, id: text(goods.id) }))

const parts = { form: readForm, board: readBoard, goods: readGoods, columns: readGoods }
const readComposition = record(parts)
const parseBackup = (backup: string) =>
  record({ ...parts, attempts: readAttempts })(asRecord(parseJson(backup)))

/** What an editor holds, filled from a post, a draft or the pickers, and backed up at every change. */
export function useComposition(kind: EditorKind, isRich: () => boolean) {
  const { query } = usePage()
  const drafts = useDraft()
  const mode = query.edit ? 'edit' : query.draft ? 'draft' : 'new'
  /** Otherwise it has come back after a reload or a new login, and no page lies below. */
  const isNextPost = mode === 'new' && getCurrentPages().length > 1
  /** What it held when it was opened or emptied. */
  const original = ref('')

  /** A video's editor has no field for the title that its post needs. */
  const blankForm = () => readForm(kind.name === 'video' ? { title: VIDEO_TITLE } : {})

  const composition: Composition = reactive({
    form: blankForm(),
    board: usePickedBoard().startBoard(kind.slot),
    ...usePickedGoods().startGoods(),
  })
  const attempts = reactive(readAttempts({}))

  const backup = useBackup(`editor:${kind.name}:${mode}:${query.id ?? ''}`, () => {
    const isWorthKeeping = mode === 'new' ? isChanged() : hasContent(composition.form)
    return isWorthKeeping ? JSON.stringify({ ...readComposition(composition), attempts }) : ''
  })

  /** Read back first, so that equal contents give equal texts. */
  const snapshot = (): string => JSON.stringify(readComposition(composition))
  const isChanged = (): boolean => snapshot() !== original.value

  /** The title of a video is preset. */
  const isEmpty = (form: EditorForm): boolean =>
    !hasContent(kind.name === 'video' ? { ...form, title: '' } : form)

  function take({ form, board, goods, columns }: Composition): void {
    Object.assign(composition.form, form)
    Object.assign(composition, { board, goods, columns })
  }

  function takeSource(source: Source): void {
    const form = { ...formOf(source, kind), content: editable(source.content, isRich()) }
    take({ form, board: boardOf(source), goods: source.product_id, columns: source.column_id })
  }

  function takeBoard(board: SelectedForum): void {
    if (!board.fid) return
    composition.board = board
    composition.form.isAnonymous = flag(query.noneSectionCondition)
    composition.form.isAnonymousClassify = flag(query.isAnonymousClassify)
  }

  /** What is written from now on must not take the place of the draft that was saved before. */
  function leaveDraft(): void {
    attempts.drafts = readAttempts({}).drafts
    if (mode === 'new') composition.form.draftId = ''
  }

  /** Goes on from what it holds now, or from what was left unsent. */
  function start(): void {
    original.value = snapshot()
    if (backup.text.value) {
      const kept = parseBackup(backup.text.value)
      take(kept)
      Object.assign(attempts, kept.attempts)
      // Its draft may have been revised since. But that of a post which may be published has to leave the box.
      if (isNextPost && !attempts.posts.sent.length) leaveDraft()
    }
    backup.start()
  }

  /** Only the explicit choice discards, so a back on the dialog keeps the changes. */
  async function offerOriginal(source: Source): Promise<void> {
    const isDiscarded = await confirm({
      content: t('editor.restored.notice'),
      cancelText: t('editor.restored.keep'),
      confirmText: t('editor.restored.discard'),
      danger: true,
    })
    if (isDiscarded) takeSource(source)
  }

  /** Returns the post or draft that it started from. */
  function fill(): Source | undefined {
    const source = (mode !== 'new' && drafts.reEditMyPost) || undefined
    const picked = composition.board
    drafts.setReEditMyPost('')
    // An editor doesn't show its settings, so those that were made before any text aren't for the next post.
    if (isNextPost && isEmpty(parseBackup(backup.text.value).form)) backup.text.value = ''

    if (source) takeSource(source)
    else if (!backup.text.value) takeBoard(openedBoard(picked, query.fid))
    start()
    if (source && isChanged()) void offerOriginal(source)
    if (mode === 'new') takeBoard(picked)
    return source
  }

  /** An editor that saved this draft, and was then killed, has left its text for the next new post. */
  function dropCopies(): void {
    const { draftId } = composition.form
    const isCopy = (left: string) => parseBackup(left).form.draftId === draftId
    if (draftId) forgetBackups(`editor:${kind.name}:new:`, isCopy)
  }

  watch([composition, attempts], backup.saveSoon)
  // Whoever empties the editor begins another post, which must not take the place of the first, nor of its draft.
  watch(
    () => isEmpty(composition.form),
    (isEmptied) => {
      if (!isEmptied) return
      Object.assign(attempts, readAttempts({}))
      leaveDraft()
    },
  )
  // A reload or a login empties the store, and only an editor with some content has a backup.
  watch(
    () => original.value && composition.board,
    (board) => board && keepBoard(board),
  )

  return {
    composition,
    attempts,
    fill,
    snapshot,
    isChanged,
    leaveDraft,
    backupKey: backup.key,
    holdBackup: backup.hold,
    dropBackup: backup.drop,
    dropCopies,
  }
}
