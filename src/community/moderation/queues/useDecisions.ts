import { reactive, ref } from 'vue'
import { delay } from '@/kit/delay'
import { confirm, toast } from '@/kit/feedback'
import type { PagedList } from '@/kit/lists'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { Decision, Verdict } from '@/community/api/moderationQueues'
import { useSelection } from '@/community/ui/inputs/selection'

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

  /** Later pages have moved up by the rows that left, so the list starts again. */
  function remove(ids: string[]): void {
    list.rows = list.rows.filter(({ id }) => !ids.includes(id))
    void list.reload()
  }

  const submit = useAction(async (decision: Decision) => {
    const [info] = await Promise.all([send(decision), delay(DOUBLE_TAP_MS)])
    toast(info)
    refusing.value = []
    remove(decision.ids)
  })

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

  return reactive({ selection, refusing, remove, decide, modalConfirm })
}
