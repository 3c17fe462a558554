/*
 * Holds the state and the steps of the page that creates or changes a circle. `init` loads the
 * partitions, the agreement and the circle side by side, and the circle's fields fill the form.
 * `confirm` validates before it sends; a new circle goes through a saver that can recover from a
 * lost answer, a known one is edited directly. Success there and in `abandon` ends in `finish`,
 * which locks the form, drops the unsent input and leaves after a pause.
 */
import { computed, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getOneAgreement } from '@/community/api/agreements'
import { getSubareaForum } from '@/community/api/boards'
import { abandonCircle, createCircle, editCircle, getCircleDetail, myCircles } from '@/community/api/circles'
import type { CircleRecord } from '@/community/api/records/forum'
import { openOrReturn, returnToOpener } from '@/community/core/navigation/back'
import { recordSaver } from '@/community/ui/inputs/recordSaver'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { useDelay } from '@/community/ui/page/delay'
import { spinUntil } from '@/community/ui/page/spinner'
import { boardWord } from '@/community/ui/viewer'
import {
  AGREEMENT_ID,
  type CircleForm,
  CircleStatus,
  firstProblem,
  MANAGED_PAGE_SIZE,
  readForm,
} from './model'

const LEAVE_DELAY_MS = 1000

/** All circles that the member manages: nothing tells on which page a new one is. */
async function managedCircles(page = 1): Promise<CircleRecord[]> {
  const circles = await myCircles({ page })
  // Only a short page ends the walk: 9, 9 and 2 circles take three requests, and exactly 9 take a
  // second one that comes back empty. A failure on one page rejects the whole, so no caller
  // mistakes a part for the full list.
  return circles.length < MANAGED_PAGE_SIZE ? circles : [...circles, ...(await managedCircles(page + 1))]
}

/** Creates a circle, or with `editId` changes one. */
export function useCircleForm(editId: string) {
  const delay = useDelay()
  const form = ref(readForm({}))
  const unsent = useUnsentForm(`circle:${editId}`, form, readForm)
  // A change starts out as agreed, so `firstProblem` asks only the creator of a new circle to tick
  // the box first.
  const agreeArticle = ref(editId !== '')
  /** After a success the form stays locked for as long as the page lives. */
  const isDone = ref(false)

  // A create that got no answer may have been stored all the same. The saver can then find the
  // circle by its name in `list` and pass its `id` to `save`, which makes the next try an edit
  // instead of a second circle.
  const store = recordSaver({
    list: managedCircles,
    textOf: ({ name }: { name: string }) => name,
    save: ({ id, ...fields }: CircleForm & { id?: string }) =>
      id ? editCircle({ ...fields, id }) : createCircle(fields),
  })

  const classifyList = useRecord(() => getSubareaForum({ open: 1, is_official: 2 }))
  const agreement = useRecord(() => getOneAgreement({ id: AGREEMENT_ID }))
  const stored = useRecord(async () => {
    const circle = editId ? await getCircleDetail({ id: editId }) : undefined
    form.value = readForm(circle)
    // Has to follow the assignment above, which would overwrite anything that `start` puts into
    // the form.
    unsent.start()
    return { status: circle?.status }
  })

  const agreementName = computed(() => agreement.data?.name ?? t('circles.agreement'))

  /** For a picker that has opened without its partitions, and would stay empty without a word. */
  async function loadPartitions(): Promise<void> {
    await spinUntil(classifyList.reload())
    // The reload keeps its failure in the record instead of throwing it, so it has to be read from
    // there.
    if (classifyList.failure !== undefined) toast(classifyList.failure)
  }

  function finish(message: string, leave: () => unknown): void {
    // Set before the pause, during which another tap on confirm would send the form again.
    isDone.value = true
    unsent.clear()
    toast(message)
    delay(LEAVE_DELAY_MS, leave)
  }

  const confirm = useAction(async () => {
    if (isDone.value) return
    const fields = form.value
    const problem = firstProblem(fields, agreeArticle.value)
    if (problem) return toast(t(problem, { board: boardWord(), agreement: agreementName.value }))
    if (!editId) return finish(await store(fields), () => openOrReturn('/packageA/circle/my-circle'))
    await editCircle({ ...fields, id: editId })
    finish(t('circles.saved'), returnToOpener)
  })

  const abandon = useAction(async () => {
    // It may have been approved since the page has loaded it, and have members by now.
    const circle = (await managedCircles()).find(({ id }) => id === editId)
    // A circle that is no longer in the list has no status and also takes this way, so the
    // back-end decides about it.
    if (circle?.status !== CircleStatus.open) return finish(await abandonCircle(editId), returnToOpener)
    toast(t('circles.isOpen', { board: boardWord() }))
    await stored.reload()
  })

  const init = () => Promise.all([classifyList.reload(), agreement.reload(), stored.reload()])

  return {
    form,
    stored,
    classifyList,
    agreementName,
    agreeArticle,
    isDone,
    init,
    loadPartitions,
    confirm,
    abandon,
  }
}
