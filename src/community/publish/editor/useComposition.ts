import { reactive, type Ref, ref, watch } from 'vue'
import { asRecord, asRecords, parseJson } from '@/kit/data'
import { confirm } from '@/kit/feedback'
import { flag, record, text } from '@/kit/fields'
import { getCurrentPages, onHide, onUnload, usePage, usePageTimer, useWindowListener } from '@/kit/pages'
import { tabStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { type Goods, noBoard, useDraft, usePickedBoard, usePickedGoods } from '@/community/store'
import { forgetText, storedText, useUnsentText, useWriterId } from '@/community/ui/inputs/unsentText'
import { VIDEO_TITLE } from '@/community/ui/post/postKinds'
import { readAttempts } from './attempts'
import type { EditorKind } from './editorKinds'
import { boardOf, type EditorForm, formOf, hasContent, readBoard, readForm, type Source } from './form'
import { keepBoard, openedBoard } from './lastBoard'
import type { Composition } from './payload'
import { editable } from './text'

/** Writing a long text to storage at every keystroke would slow the typing. */
const BACKUP_DELAY_MS = 500

/** The backups of open editors, and of what is being sent. Another editor neither offers nor replaces them. */
const open = new Set<Ref<string>>()
const underWay = new Set<Ref<string>>()
const MAX_BACKUPS = 9

function freeBackups(name: string): string[] {
  const taken = [...open, ...underWay].map(({ value }) => value)
  const keys = Array.from({ length: MAX_BACKUPS }, (_, place) => name + '+'.repeat(place))
  return keys.filter((key) => !taken.includes(key))
}

/** The one that this browser tab has written, or else the first that holds something. */
function backupToOpen(name: string): string {
  const free = freeBackups(name)
  const own = free.filter((key) => key === tabStorage.get(name))
  return [...own, ...free].find(storedText) ?? free[0] ?? name
}

const readGoods = (value: unknown): Goods[] =>
  asRecords(value).map((goods) => ({ ...goods, id: text(goods.id) }))

const readComposition = record({
  form: readForm,
  board: readBoard,
  goods: readGoods,
  columns: readGoods,
})

/**
 * What an editor holds, filled from a post, a draft or the pickers. A backup follows every change, so that neither an
 * expired session nor a reload loses any of it.
 */
export function useComposition(kind: EditorKind, isRich: () => boolean) {
  const { query } = usePage()
  /** Otherwise it has come back after a reload or a new login, and no page lies below. */
  const isNewlyOpened = getCurrentPages().length > 1
  const drafts = useDraft()
  const mode = query.edit ? 'edit' : query.draft ? 'draft' : 'new'
  const backupName = `editor:${kind.name}:${mode}:${query.id ?? ''}`
  const backupKey = ref(backupToOpen(backupName))
  const backup = useUnsentText(backupKey)
  const writerId = useWriterId()
  const { after } = usePageTimer()
  /** The member whose work this is, while it is backed up. */
  let ownerId: string | undefined
  /** What it held when it was opened or emptied. */
  let original: string | undefined
  let isBackupDue = false

  /** A video's editor has no field for the title that its post needs. */
  const blankForm = () => readForm(kind.name === 'video' ? { title: VIDEO_TITLE } : {})

  const composition: Composition = reactive({
    form: blankForm(),
    board: usePickedBoard().startBoard(kind.slot),
    ...usePickedGoods().startGoods(),
  })

  const attempts = reactive(readAttempts({}))

  function take({ form, ...picks }: Composition): void {
    Object.assign(composition.form, form)
    Object.assign(composition, picks)
  }

  function takeSource(source: Source): void {
    const form = { ...formOf(source, kind), content: editable(source.content, isRich()) }
    take({ form, board: boardOf(source), goods: source.product_id, columns: source.column_id })
    original = snapshot()
  }

  /** An editor doesn't show its settings, so those that were made before any text aren't for the next post. */
  function dropLeftovers(): void {
    const { form } = readComposition(asRecord(parseJson(backup.value)))
    if (mode === 'new' && isNewlyOpened && isEmpty(form)) backup.value = ''
  }

  function restore(): void {
    if (!backup.value) return
    const kept = asRecord(parseJson(backup.value))
    take(readComposition(kept))
    Object.assign(attempts, readAttempts(kept.attempts))
  }

  /** Read back first, so that equal contents give equal texts. */
  const snapshot = (): string => JSON.stringify(readComposition(composition))
  const isChanged = (): boolean => snapshot() !== original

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
    drafts.setReEditMyPost('')
    dropLeftovers()
    const isRestored = backup.value !== ''
    const board = isRestored ? composition.board : openedBoard(composition.board, query.fid)

    if (source) takeSource(source)
    else original = snapshot()
    restore()
    if (source && isChanged()) void offerOriginal(source)

    if (mode === 'new' && board.fid) {
      composition.board = board
      composition.form.isAnonymous = flag(query.noneSectionCondition)
      composition.form.isAnonymousClassify = flag(query.isAnonymousClassify)
    }
    if (!isRestored) original = snapshot()
    resumeBackup()
    return source
  }

  /** Another tab may have stored its own text there meanwhile. That one stays, and this goes beside it. */
  function storeBackup(changed: string): void {
    const stored = storedText(backupKey.value)
    if (stored && stored !== backup.value) {
      backupKey.value = freeBackups(backupName).find((key) => !storedText(key)) ?? backupKey.value
    }
    tabStorage.set(backupName, backupKey.value)
    backup.value = changed
  }

  function saveBackup(): void {
    isBackupDue = false
    if (ownerId !== writerId.value) return
    keepBoard(composition.board)
    const isWorthKeeping = mode === 'new' ? isChanged() : hasContent(composition.form)
    storeBackup(isWorthKeeping ? JSON.stringify({ ...readComposition(composition), attempts }) : '')
  }

  function resumeBackup(): void {
    ownerId = writerId.value
    saveBackup()
  }

  /** For content that was sent or given up. */
  function dropBackup(): void {
    if (ownerId === writerId.value) storeBackup('')
    ownerId = undefined
  }

  /** An editor that saved this draft, and was then killed, has left its text for the next new post. */
  function dropCopies(): void {
    const { draftId } = composition.form
    for (const key of draftId ? freeBackups(`editor:${kind.name}:new:`) : []) {
      const { form } = readComposition(asRecord(parseJson(storedText(key))))
      if (form.draftId === draftId) forgetText(key)
    }
  }

  /** For what is being sent. Returns what ends it. */
  function holdBackup(): () => void {
    underWay.add(backupKey)
    return () => void underWay.delete(backupKey)
  }

  /** For another member, whose own text comes back. */
  function clear(): void {
    take({ form: blankForm(), board: noBoard(), goods: [], columns: [] })
    Object.assign(attempts, readAttempts({}))
    original = snapshot()
    restore()
    resumeBackup()
  }

  /** The title of a video is preset. */
  const isEmpty = (form: EditorForm): boolean =>
    !hasContent(kind.name === 'video' ? { ...form, title: '' } : form)

  watch([composition, attempts], () => {
    const hasAttempts = attempts.posts.sent.length + attempts.drafts.sent.length > 0
    // Whoever empties the editor begins another post, which must not take the place of the first.
    if (hasAttempts && isEmpty(composition.form)) Object.assign(attempts, readAttempts({}))
    if (!isBackupDue) after(BACKUP_DELAY_MS, saveBackup)
    isBackupDue = true
  })
  // The phone's logout empties the storage before it closes this document, which must not fill it again.
  useWindowListener('pagehide', () => isBackupDue && saveBackup())
  onHide(saveBackup)
  open.add(backupKey)
  onUnload(() => {
    saveBackup()
    open.delete(backupKey)
  })

  return {
    composition,
    attempts,
    fill,
    snapshot,
    isChanged,
    clear,
    backupKey,
    holdBackup,
    dropBackup,
    dropCopies,
  }
}
