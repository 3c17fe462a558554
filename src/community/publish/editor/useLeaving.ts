import { choose, toast } from '@/kit/feedback'
import { onBackRequest, onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { historyBack } from '@/community/core/navigation/back'
import { useDraft } from '@/community/store'
import { NOTICE_MS, useDelay } from '@/community/ui/page/delay'
import { hasBounty, hasContent } from './form'
import type { useComposition } from './useComposition'
import type { useSending } from './useSending'

type LeavingOptions = ReturnType<typeof useComposition> & ReturnType<typeof useSending>

/** Asks whether to save before leaving. Resolves with undefined if the member would rather stay. */
export async function askToSave(): Promise<boolean | undefined> {
  const entries = [t('editor.leave.save'), t('editor.leave.discard')]
  const choice = await choose({ title: t('editor.leave.title'), entries })
  return choice === undefined ? undefined : choice === 0
}

/** Asks before unsaved content is left behind. */
export function useLeaving(options: LeavingOptions) {
  const { composition, snapshot, isChanged, dropBackup, phase, isSaved, saveDraft } = options
  const { form } = composition
  const later = useDelay()
  /** What was given up for a draft. Until one has opened, leaving still asks about it. */
  let givenUp = ''

  function isUnsaved(): boolean {
    const { board, goods, columns } = composition
    const hasAny = hasContent(form) || board.fid !== '' || goods.length + columns.length > 0
    return hasAny && !form.editId && phase.value === 'writing' && !isSaved()
  }

  /** A draft's own ending or failure comes first, and so does the payment for a bounty. */
  function isHeld(): boolean {
    const isOrdering = phase.value === 'publishing' && hasBounty(form)
    if (!isOrdering && phase.value !== 'savingDraft') return false
    toast(t(isOrdering ? 'editor.publishing' : 'editor.savingDraft'))
    return true
  }

  async function saveAndLeave(): Promise<void> {
    await saveDraft()
    if (!isSaved()) return
    phase.value = 'saved'
    dropBackup()
    later(NOTICE_MS, historyBack)
  }

  const offerSaving = useAction(async () => {
    const isWanted = await askToSave()
    if (isWanted) await saveAndLeave()
    if (isWanted !== false) return
    dropBackup()
    await historyBack()
  })

  /** A published post is left without a question. Its backup holds the changes for the next time it is edited. */
  function mayLeave(): boolean {
    if (isHeld()) return false
    if (isUnsaved()) {
      void offerSaving()
      return false
    }
    if (phase.value === 'writing' && !(form.editId && isChanged())) dropBackup()
    return true
  }

  /** Asks before a draft takes the place of unsaved content. */
  async function mayReplace(): Promise<boolean> {
    if (isHeld()) return false
    if (!isUnsaved() || !isChanged() || snapshot() === givenUp) return true
    const isWanted = await askToSave()
    if (isWanted) await saveDraft()
    if (isWanted === false) givenUp = snapshot()
    return isWanted === false || isSaved()
  }

  onBackRequest((by) => by === 'program' || mayLeave())
  onUnload(() => {
    // The draft that takes its place is handed over by now. After a new login, what was given up for it comes back.
    const isReplaced = snapshot() === givenUp && useDraft().reEditMyPost !== ''
    const isInDrafts = isSaved() && !form.editId
    if (phase.value === 'writing' && (isInDrafts || isReplaced)) dropBackup()
  })

  return { closePage: () => mayLeave() && historyBack(), mayReplace, saveAndLeave }
}
