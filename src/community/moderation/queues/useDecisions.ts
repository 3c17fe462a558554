import { reactive, ref } from 'vue'
import { delay } from '@/kit/delay'
import { confirm, toast } from '@/kit/feedback'
import type { PagedList } from '@/kit/lists'
import { afterRefusal, showFailure } from '@/kit/state'
import { t } from '@/kit/text'
import type { Decision, Verdict } from '@/community/api/moderationQueues'
import { useSelection } from '@/community/ui/inputs/selection'
import { spinUntil } from '@/community/ui/page/spinner'

/** A decided row stays this long, or the second half of a double tap would decide the row that moves up. */
const DOUBLE_TAP_MS = 350

/** Decides on the rows of a queue, one at a time or those that are ticked. */
export function useDecisions<Row extends { id: string }>(
  list: PagedList<Row>,
  send: (decision: Decision) => Promise<string>,
) {
  const selection = useSelection(() => list.rows.map(({ id }) => id))
  /** The rows whose refusal waits for its reason. */
  const refusing = ref<string[]>([])
  /** The rows whose decision is under way. */
  const submitted = new Set<string>()

  function remove(ids: string[]): void {
    list.rows = list.rows.filter(({ id }) => !ids.includes(id))
    refusing.value = refusing.value.filter((id) => !ids.includes(id))
  }

  /** Takes the rows out of the list once they are decided, and if another moderator was faster. */
  async function settle(ids: string[], request: Promise<string>): Promise<string> {
    const isListed = (id: string) => list.rows.some((row) => row.id === id)
    const removeGone = () => list.update().then(() => remove(ids.filter((id) => !isListed(id))))
    const info = await spinUntil(request).catch(afterRefusal(removeGone))
    remove(ids)
    // Later pages have moved up by the rows that left.
    void list.update()
    return info
  }

  /** A row's decision waits for no other row's, and is sent once however often it is tapped. */
  async function submit(decision: Decision): Promise<void> {
    const ids = decision.ids.filter((id) => !submitted.has(id))
    if (!ids.length) return
    for (const id of ids) submitted.add(id)
    try {
      const sent = Promise.all([send({ ...decision, ids }), delay(DOUBLE_TAP_MS)]).then(([info]) => info)
      toast(await settle(ids, sent))
    } catch (reason) {
      showFailure(reason)
    } finally {
      for (const id of ids) submitted.delete(id)
    }
  }

  async function decide(verdict: Verdict, ids = selection.ids): Promise<void> {
    if (!ids.length) return toast(t('admin.chooseFirst'))
    if (verdict === 'refuse') return void (refusing.value = ids)
    const question = { content: t('admin.askDelete', { count: ids.length }), danger: true }
    if (verdict !== 'delete' || (await confirm(question))) await submit({ ids, verdict })
  }

  async function modalConfirm(reason: string): Promise<void> {
    if (reason) await submit({ ids: refusing.value, verdict: 'refuse', reason })
    else toast(t('admin.enterReason'))
  }

  return reactive({ selection, refusing, settle, decide, modalConfirm })
}
