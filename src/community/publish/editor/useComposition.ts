import { reactive, toRef, watch } from 'vue'
import { asRecord, asRecords, parseJson } from '@/kit/data'
import { flag, record, text } from '@/kit/fields'
import { cleanHtml } from '@/kit/html'
import { onUnload, usePage, usePageTimer, useWindowListener } from '@/kit/pages'
import { type Goods, useDraft, usePickedGoods } from '@/community/store'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { boardSlot, noBoard } from '../kinds'
import type { EditorKind } from './editorKinds'
import { boardOf, formOf, hasContent, readBoard, readForm, type Source } from './form'
import type { Composition } from './payload'
import { plainText } from './text'

/** Writing a long text to storage at every keystroke would slow the typing. */
const BACKUP_DELAY_MS = 500

const readGoods = (value: unknown): Goods[] =>
  asRecords(value).map((goods) => ({ ...goods, id: text(goods.id) }))

const readComposition = record({
  form: readForm,
  board: readBoard,
  goods: readGoods,
  columns: readGoods,
})

/** Stored content as the editor can take it. It may be somebody else's, so formatted text is sanitised. */
function editable(content: string, isRich: boolean): string {
  if (!isRich) return /^\s*<(p|div)\b/.test(content) ? plainText(content) : content
  const holder = document.createElement('div')
  holder.append(cleanHtml(content))
  return holder.innerHTML
}

/**
 * What an editor holds, filled from a post, a draft or the pickers. A backup follows every change, so that neither an
 * expired session nor a reload loses any of it.
 */
export function useComposition(kind: EditorKind, isRich: () => boolean) {
  const { query } = usePage()
  const drafts = useDraft()
  const pickedGoods = usePickedGoods()
  const mode = query.edit ? 'edit' : query.draft ? 'draft' : 'new'
  const backup = useUnsentText(`editor:${kind.name}:${mode}`)
  const { after } = usePageTimer()
  let isBackedUp = false
  let isBackupDue = false

  const composition: Composition = reactive({
    form: readForm({}),
    board: boardSlot(kind),
    goods: toRef(pickedGoods, 'shareGoodsList'),
    columns: toRef(pickedGoods, 'shareGoodsListBook'),
  })

  function take({ form, ...picks }: Composition): void {
    Object.assign(composition.form, form)
    Object.assign(composition, picks)
  }

  function takeSource(source: Source): void {
    const form = { ...formOf(source, kind), content: editable(source.content, isRich()) }
    take({ form, board: boardOf(source), goods: source.product_id, columns: source.column_id })
  }

  /** Returns the post or draft that it started from. */
  function fill(): Source | undefined {
    const source = (mode !== 'new' && drafts.reEditMyPost) || undefined
    drafts.setReEditMyPost('')
    const kept = backup.value ? readComposition(asRecord(parseJson(backup.value))) : undefined
    const { board } = composition

    if (source && source.id !== (kept?.form.editId || kept?.form.draftId)) takeSource(source)
    else if (kept) take(kept)

    if (mode === 'new' && board.fid) {
      composition.board = board
      composition.form.isAnonymous = flag(query.noneSectionCondition)
      composition.form.isAnonymousClassify = flag(query.isAnonymousClassify)
    }
    isBackedUp = true
    return source
  }

  /** For content that was sent or given up. */
  function dropBackup(): void {
    isBackedUp = false
    backup.value = ''
  }

  function saveBackup(): void {
    isBackupDue = false
    if (isBackedUp) backup.value = hasContent(composition.form) ? JSON.stringify(composition) : ''
  }

  watch(composition, () => {
    if (!isBackupDue) after(BACKUP_DELAY_MS, saveBackup)
    isBackupDue = true
  })
  useWindowListener('pagehide', saveBackup)
  onUnload(() => {
    saveBackup()
    pickedGoods.clearShareGoodsList()
  })

  return {
    composition,
    fill,
    dropBackup,
    resumeBackup() {
      isBackedUp = true
      saveBackup()
    },
    clear: () => take({ form: readForm({}), board: noBoard(), goods: [], columns: [] }),
  }
}
