/*
 * Lists a board's classes and carries the chosen one to an editor. With `isClassSwitch`, the
 * choice is stored as the next board and the editor replaces this page. Without it, the choice
 * goes straight into the kind's slot, and two bus messages tell the editor that is already open.
 * Both ways wait for the mark to show, and stop if the member has left meanwhile.
 */
import { ref } from 'vue'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { flag } from '@/kit/fields'
import { getCurrentPages, onLoad, onUnload, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { type BoardClass, getForumClassList } from '@/community/api/boards'
import { onLaunched } from '@/community/core/launched'
import { goBackHomePage, historyBack, useWayBack } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { usePickedBoard } from '@/community/store'
import { dropPicks } from '../handOver'
import { boardSlot, type Kind, kindOfType } from '../kinds'
import { pickVideo } from '../menu/pickVideo'
import { useSections } from '../store'
import { withGeneralClass } from './model'

/** The mark of the chosen class shows this long before the page moves on. */
const MARK_MS = 300
/** The board picker lies between this page and the editor. */
const PAGES_TO_EDITOR = 2

/** Picks a class of a board: on the way from the publish menu to an editor, or from the board picker back to one. */
export function useClassChoice() {
  const page = usePage()
  const { fid = '', fname = '', type, isClassSwitch, isAnonymous, isVideo } = page.query
  const kind = kindOfType(type)
  const sections = useSections()
  const current = ref<string>()
  let isEditorNext = false

  const classes = useRecord(async () => {
    const listed = await getForumClassList(fid)
    // A board without classes leaves nothing to choose, so the page goes back by itself, unless
    // the member has already left it.
    if (!listed.length && page.isVisible) void historyBack()
    return listed.length ? withGeneralClass(listed, t('editor.classes.general'), flag(isAnonymous)) : []
  })

  /** Where a class allows anonymity, the classes decide on it and the board doesn't. */
  function isBoardAnonymous(): boolean {
    if (classes.data?.some(({ is_anonymous }) => is_anonymous)) return false
    // The store's entry for the board wins. The flag from the query covers a board that the store
    // doesn't hold.
    const board = sections.sectionList.flatMap(({ child_list }) => child_list).find(({ id }) => id === fid)
    return board?.is_anonymous ?? flag(isAnonymous)
  }

  async function openEditor({ route }: Kind, { is_anonymous }: BoardClass): Promise<void> {
    // If no video is picked, the member stays here and can choose again.
    if (isVideo && !(await pickVideo())) return
    const anonymity = {
      isAnonymousClassify: Number(is_anonymous),
      noneSectionCondition: Number(isBoardAnonymous()),
    }
    // Must be set before `replace`, which unloads this page: the unload hook would otherwise drop
    // the picks that the editor is about to need.
    isEditorNext = true
    await replace(route, { query: { isClassSwitch, fid, ...anonymity } })
  }

  async function returnToEditor({ is_anonymous }: BoardClass): Promise<void> {
    bus.emit('back', { fid, isAnonymous: isBoardAnonymous() })
    bus.emit('backClassify', { fid, isAnonymousClassify: is_anonymous })
    // With the editor, the board picker and this page open, the count is 3 and both upper pages
    // are left. With 2 or fewer there is no picker in between, and one step back is enough.
    await (getCurrentPages().length > PAGES_TO_EDITOR ? goBackHomePage(PAGES_TO_EDITOR) : historyBack())
  }

  const chooseClass = useAction(async (chosen: BoardClass) => {
    if (!kind) return
    current.value = chosen.id
    const board = { fid, fname, tid: chosen.id, tname: chosen.name }
    if (flag(isClassSwitch)) usePickedBoard().setNextBoard(kind.slot, board)
    else boardSlot(kind).value = board
    await delay(MARK_MS)
    if (page.isVisible) await (flag(isClassSwitch) ? openEditor(kind, chosen) : returnToEditor(chosen))
  })

  useWayBack()
  onUnload(() => isEditorNext || dropPicks())
  onLoad(async () => {
    await onLaunched
    // `allSettled` keeps a failure of one request from cutting off the other. The sections are
    // loaded only for a switch, where `openEditor` looks up the board's anonymity in them.
    await Promise.allSettled([classes.reload(), flag(isClassSwitch) && sections.getAllSectionList()])
  })

  return { classes, current, chooseClass }
}
