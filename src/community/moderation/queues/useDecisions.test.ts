/*
 * Drives `useDecisions` against a small queue held in memory. `queue` loads three rows on three
 * pages and returns a `send` that takes decided rows out of the waiting ones, as a server would.
 * The tests then vary the timing, the failures and the decisions made elsewhere, and look at the
 * rows, the calls of `send` and the ids left in `refusing`.
 */
import { expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { usePagedList } from '@/kit/lists'
import type { Decision } from '@/community/api/moderationQueues'
import { useDecisions } from './useDecisions'

vi.mock('@/kit/feedback')

async function queue() {
  let waiting = ['1', '2', '3']
  // Page 2 is `slice(1, 2)`, so each page holds one row, and a row that leaves moves all later
  // ones up a page.
  const list = usePagedList(async (page) => waiting.slice(page - 1, page).map((id) => ({ id })), { size: 1 })
  const decideElsewhere = (...ids: string[]) => (waiting = waiting.filter((id) => !ids.includes(id)))
  const send = vi.fn(async ({ ids }: Decision) => {
    decideElsewhere(...ids)
    return ''
  })
  await list.reload()
  while (list.status === 'more') await list.loadMore()
  return { list, send, decideElsewhere, decisions: useDecisions(list, send) }
}

it('refuses the ticked rows only with a reason, which survives a failure', async () => {
  const { list, send, decisions } = await queue()
  decisions.selection.ids = ['1', '3']
  await decisions.decide('refuse')
  // An empty reason ends in a toast, before anything is sent.
  await decisions.modalConfirm('')
  expect(send).not.toHaveBeenCalled()

  send.mockRejectedValueOnce({ code: 500, message: '系统繁忙' })
  await decisions.modalConfirm('广告')
  // The failed request leaves both ids in `refusing`, so the same dialog can be confirmed again.
  expect(decisions.refusing).toEqual(['1', '3'])

  await decisions.modalConfirm('广告')
  expect(send).toHaveBeenLastCalledWith({ ids: ['1', '3'], verdict: 'refuse', reason: '广告' })
  expect(list.rows).toEqual([{ id: '2' }])
  expect(decisions.refusing).toEqual([])
})

it('keeps all pages when a row has left', async () => {
  const { list, decisions } = await queue()
  await decisions.decide('pass', ['1'])
  // The list is updated in the background after the decision, so its end has to be waited for.
  await vi.waitFor(() => expect(list.status).toBe('end'))
  expect(list.rows).toEqual([{ id: '2' }, { id: '3' }])
})

it('drops a row that another moderator has decided, so that the rest of the batch can go on', async () => {
  const { list, send, decisions, decideElsewhere } = await queue()
  await decisions.decide('refuse', ['1', '2', '3'])
  decideElsewhere('2')
  // The whole batch is refused because of row 2. The update that follows finds only that row gone,
  // so 1 and 3 stay listed and still wait for their reason.
  send.mockRejectedValueOnce({ code: 400, message: '该记录已处理' })
  await decisions.modalConfirm('广告')
  await vi.waitFor(() => expect(list.rows).toEqual([{ id: '1' }, { id: '3' }]))
  expect(decisions.refusing).toEqual(['1', '3'])
})

it('ignores the second half of a double tap, which would hit the row that moves up', async () => {
  const { list, send, decisions } = await queue()
  const tapFirstRow = () => decisions.decide('pass', [list.rows[0]?.id ?? ''])
  // The second tap comes after 100 ms, while the decided row still stands for its 350 ms. It
  // therefore meets the same id, which is already submitted, and sends nothing.
  await Promise.all([tapFirstRow(), delay(100).then(tapFirstRow)])
  expect(send).toHaveBeenCalledOnce()
})

it('lets a late answer neither hold up other rows nor close the next dialog', async () => {
  const { send, decisions } = await queue()
  let answer = (_info: string) => {}
  // Holds the first answer back until the test calls `answer`.
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  await decisions.decide('refuse', ['1'])
  const first = decisions.modalConfirm('广告')
  // Closes the first dialog while its request is still open.
  decisions.refusing = []

  await decisions.decide('pass', ['3'])
  await decisions.decide('refuse', ['2'])
  expect(send.mock.calls.map(([{ ids }]) => ids)).toEqual([['1'], ['3']])
  answer('')
  await first
  // The late answer takes only its own id 1 out of `refusing`, so the dialog for row 2 stays open.
  expect(decisions.refusing).toEqual(['2'])
})

it('leaves a row that was decided on its own out of the next batch', async () => {
  const { send, decisions } = await queue()
  decisions.selection.isAll = true
  // The second call finds row 2 already submitted and sends nothing. Once the row has left, the
  // batch covers what remains, 1 and 3.
  await Promise.all([decisions.decide('pass', ['2']), decisions.decide('pass', ['2'])])
  await decisions.decide('pass')
  expect(send.mock.calls.map(([{ ids }]) => ids)).toEqual([['2'], ['1', '3']])
})
