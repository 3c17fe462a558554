/*
 * Checks in which order a paged list asks for its pages, what it keeps of late, failed or shifted
 * responses, and how the `PagedList` component shows the result. In tests with `listOfTwo`, each
 * request waits in `requests` until the test answers it through `nth`, so overlapping ones can be
 * settled in any order. Where rows must shift between loads, a test slices a `stored` array
 * instead, which it changes in between.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { effectScope, h } from 'vue'
import { toast } from '@/kit/feedback'
import { setNetworkStatus } from '@/kit/network'
import { type LoadStatus, type PageOfRows, usePagedList } from '.'
import PagedList from './PagedList.vue'

// Vitest lifts this above the imports, so the list gets the fake `toast` too.
vi.mock('@/kit/feedback', () => ({ toast: vi.fn() }))

interface PendingRequest {
  page: number
  respond: (rows: string[] | PageOfRows<string>) => Promise<unknown>
  refuse: (message: string) => Promise<unknown>
}

let requests: PendingRequest[]

function listOfTwo() {
  const scope = effectScope()
  // Effects that the list sets up end with the scope, so a list of an earlier test can't react to
  // `reconnect` in a later one.
  onTestFinished(() => scope.stop())
  const create = () =>
    usePagedList<string>(
      (page) =>
        new Promise((resolve, reject) => {
          // Returns the promise of the flush, so that awaiting an answer also waits until the list
          // has dealt with it.
          const settle = (run: () => void) => (run(), flushPromises())
          requests.push({
            page,
            respond: (rows) => settle(() => resolve(rows)),
            refuse: (message) => settle(() => reject({ code: 500, message })),
          })
        }),
      { size: 2 },
    )
  return scope.run(create) ?? expect.fail()
}

const reconnect = () => setNetworkStatus({ isConnected: true, networkType: 'wifi' })
/**
 * Counts from 0 in the order of asking, and fails with a clear message when the list never sent
 * that request.
 */
const nth = (index: number): PendingRequest => requests.at(index) ?? expect.fail('Nothing was asked.')

beforeEach(() => (requests = []))

it('drops every response but the latest', async () => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).respond(['a', 'b'])
  void list.loadMore()
  // This call adds no request while page 2 is pending, but the reload after it does: 1, 2, 1.
  void list.loadMore()
  void list.reload()
  expect(requests.map(({ page }) => page)).toEqual([1, 2, 1])

  // The reload has overtaken this response, so its rows are dropped and the list goes on loading.
  await nth(1).respond(['old', 'old'])
  expect([list.rows, list.status]).toEqual([['a', 'b'], 'loading'])
  await nth(2).respond(['new', 'a'])
  expect([list.rows, list.page, list.status]).toEqual([['new', 'a'], 1, 'more'])

  void list.restart()
  void list.restart()
  // The later restart is answered first. The refusal of the earlier one must then leave neither a
  // failure nor other rows.
  await nth(4).respond(['second'])
  await nth(3).refuse('late')
  expect([list.rows, list.failure]).toEqual([['second'], undefined])
})

it('asks for a failed page again and keeps what is there', async () => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).refuse('no network')
  expect([list.failure, list.status]).toEqual(['no network', 'more'])

  void list.loadMore()
  await nth(1).respond(['a', 'b'])
  void list.loadMore()
  await nth(2).refuse('busy')
  void list.loadMore()
  await nth(3).respond(['c'])
  // A failed page doesn't advance the count: page 1 is asked for twice, then page 2 twice.
  expect(requests.map(({ page }) => page)).toEqual([1, 1, 2, 2])

  // With loaded rows on screen, a failed reload resolves to false and is told in a toast. Rows,
  // status and `failure` stay as they were.
  const isNew = list.reload()
  await nth(4).refuse('gone')
  expect(await isNew).toBe(false)
  expect([list.rows, list.failure, list.status]).toEqual([['a', 'b', 'c'], undefined, 'end'])
  expect(toast).toHaveBeenCalledWith(expect.objectContaining({ text: 'gone' }))
})

it('says below rows of an earlier visit that the first page failed, or their end would go on asking for it', async () => {
  const list = listOfTwo()
  // These rows were put in from outside, before any page had loaded. The failure therefore has to
  // stay in `failure`, and the next success replaces the rows instead of adding to them.
  list.rows = ['kept']
  void list.reload()
  await nth(0).refuse('offline')
  expect([list.rows, list.failure]).toEqual([['kept'], 'offline'])

  void list.loadMore()
  await nth(1).respond(['new'])
  expect([list.rows, list.failure]).toEqual([['new'], undefined])
})

it('loads all of its pages again in place', async () => {
  const list = listOfTwo()
  void list.update()
  await nth(0).respond(['a', 'b'])
  void list.loadMore()
  await nth(1).respond(['c', 'd'])

  // Two pages are loaded, so both are requested again, one after the other. The old rows stay
  // until the second response is in.
  void list.update()
  await nth(2).respond(['a', 'c'])
  expect(list.rows).toEqual(['a', 'b', 'c', 'd'])
  await nth(3).respond(['e', 'f'])
  expect([list.rows, list.page, list.status]).toEqual([['a', 'c', 'e', 'f'], 2, 'more'])

  void list.update()
  // A short first page ends the update: page 2 isn't requested again, and the page count falls
  // back to 1.
  await nth(4).respond(['a'])
  expect([list.rows, list.page, list.status]).toEqual([['a'], 1, 'end'])
  expect(requests.map(({ page }) => page)).toEqual([1, 2, 1, 2, 1])
})

it.each([
  { left: 'a row', gone: 'a' },
  { left: 'more than a page', gone: 'abc' },
  { left: 'a row during a request', gone: 'a', isEarly: true },
  { left: 'a row that still shows', gone: 'a', stays: true },
])('misses none of the rows that move up when $left leaves', async ({ gone, isEarly, stays }) => {
  // After two pages the list holds "abcd". Once "a" leaves, the back-end's third page is "fg", and
  // "e" has moved up to page 2. Simply going on with page 3 would miss it.
  let stored = [...'abcdefgh']
  const list = usePagedList(async (page) => stored.slice(page * 2 - 2, page * 2), {
    size: 2,
    keyOf: (row) => row,
  })
  await list.reload()
  await list.loadMore()
  const isLoaded = isEarly && list.loadMore()
  stored = stored.filter((row) => !gone.includes(row))
  // Here the row has left the back-end but still shows, so `rows` doesn't change and the list has
  // to be told.
  if (stays) list.noteGone()
  else list.rows = list.rows.filter((row) => !gone.includes(row))
  await isLoaded

  while (list.status === 'more') await list.loadMore()
  expect(list.rows).toEqual(stays ? [...gone, ...stored] : stored)
})

it.each([
  ['first', 'xabcdefg'],
  ['last', 'abcdefgx'],
  ['last, on a page of its own', 'abcdefx'],
])('renews its top alone, and then misses no new row that stands %s', async (_, after) => {
  for (const pages of [2, 4]) {
    let stored = [...after.replace('x', '')]
    const load = vi.fn(async (page: number) => ({
      rows: stored.slice(page * 2 - 2, page * 2),
      total: stored.length,
    }))
    const list = usePagedList(load, { size: 2, keyOf: (row) => row })
    // Six rows end after three pages, even where four are wanted. The new last row then stands on
    // a fourth page that didn't exist when the list was complete.
    while (list.page < pages && list.status === 'more') await list.loadMore()
    const before = list.rows
    stored = [...after]
    load.mockClear()
    await list.renewTop()
    // One request must do, however many pages are loaded. Rows seen before stay, and loading on to
    // the end has to yield the back-end's order, new row included.
    expect(load).toHaveBeenCalledOnce()
    expect(list.rows).toEqual(expect.arrayContaining(before))

    while (list.status === 'more') await list.loadMore()
    expect(list.rows).toEqual(stored)
  }
})

it('asks for a page again only once, and where it can tell rows apart', async () => {
  const load = vi.fn(async (page: number) => [`${page}a`, `${page}b`])
  const lists = [usePagedList(load, { size: 2, keyOf: (row) => row }), usePagedList(load, { size: 2 })]
  for (const list of lists) {
    await list.reload()
    // A filter of the page took it away, not the back-end.
    list.rows = ['1b']
    await list.loadMore()
    await list.loadMore()
  }
  // The first four calls belong to the list with `keyOf`, which asks for page 1 once more after
  // losing a row. The other three belong to the list without it, which goes straight on to page 2.
  expect(load.mock.calls.map(([page]) => page)).toEqual([1, 1, 2, 3, 1, 2, 3])
  expect(lists[1]?.rows).toEqual(['1b', '2a', '2b', '3a', '3b'])
})

it('repeats a failed request when the network returns, and no other', async () => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).respond([])
  void list.refresh()
  await nth(1).refuse('no network')
  expect([list.status, list.failure]).toEqual(['more', 'no network'])

  // The first reconnection repeats the failed refresh. The second finds no failure, so the count
  // stays at three requests.
  reconnect()
  await nth(2).respond(['a', 'b'])
  reconnect()
  expect([list.rows, requests.length]).toEqual([['a', 'b'], 3])
})

// A given total or `hasNextPage` outweighs the length of the page: one row of three means "more",
// and a full page can be the end. No rows at all means "empty", whatever is promised.
it.each<[string, string[] | PageOfRows<string>, LoadStatus]>([
  ['a short page', ['a'], 'end'],
  ['a full page', ['a', 'b'], 'more'],
  ['no rows', [], 'empty'],
  ['a short page of a known total', { rows: ['a'], total: 3 }, 'more'],
  ['the last of a known total', { rows: ['a', 'b'], total: 2 }, 'end'],
  ['a full page with nothing behind it', { rows: ['a', 'b'], hasNextPage: false }, 'end'],
  ['no rows though more are promised', { rows: [], total: 9, hasNextPage: true }, 'empty'],
])('after %s knows whether more can come', async (_, page, status) => {
  const list = listOfTwo()
  void list.reload()
  await nth(0).respond(page)
  expect(list.status).toBe(status)
})

it('shows each row once, and an empty or failed list with its next step', async () => {
  const list = listOfTwo()
  const view = mount(() =>
    h(PagedList, { list, emptyText: 'No rides' }, () => list.rows.map((row) => h('b', { key: row }, row))),
  )
  const rows = () => view.findAll('b').map((row) => row.text())
  void list.reload()
  await nth(0).refuse('no network')
  // The button of a failed list sends the request again, which is the one answered next.
  await view.get('button').trigger('click')
  await nth(1).respond(['a', 'b'])
  void list.loadMore()
  // A new ride moved "b" on to the second page.
  await nth(2).respond(['b', 'c'])
  expect(rows()).toEqual(['a', 'b', 'c'])

  list.rows = []
  void list.restart()
  await nth(3).respond([])
  expect(view.text()).toContain('No rides')
})

it('asks for the next page when the end comes into view, also once all rows have left', async () => {
  let comeIntoView = (): void => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: (entries: { isIntersecting: boolean }[]) => void) {
        // Hands the test a trigger for the observer created last. Disconnecting makes it do
        // nothing, as a disconnected observer no longer reports.
        comeIntoView = () => tell([{ isIntersecting: true }])
      }
      observe() {}
      disconnect = () => (comeIntoView = () => {})
    },
  )
  const list = listOfTwo()
  mount(() => h(PagedList, { list }))
  void list.reload()
  await nth(0).respond(['a', 'b'])
  // The status is still "more" although no row is left, so the end of the list has to stay
  // observed and ask for page 2.
  list.rows = []
  await flushPromises()
  comeIntoView()
  expect(requests.map(({ page }) => page)).toEqual([1, 2])
})

it('offers no more rows below a complete list that loads again', async () => {
  const list = listOfTwo()
  const view = mount(() => h(PagedList, { list }))
  void list.reload()
  await nth(0).respond(['a'])
  expect(view.find('.load-more').exists()).toBe(false)
  // The list was complete, so a pending update must not bring back the element for loading more.
  void list.update()
  await flushPromises()
  expect(view.find('.load-more').exists()).toBe(false)
})

it('closes the refresher after a pull that leaves the list empty', async () => {
  const list = listOfTwo()
  const view = mount(() => h(PagedList, { list, fill: true }))
  void list.reload()
  await nth(0).respond([])

  const area = view.get('.scroll-area')
  await area.trigger('touchstart', { touches: [{ clientX: 0, clientY: 0 }] })
  // The finger moves 400 pixels down, and letting go sends the second request. The bar stays open
  // at 56px until that is settled, here by a refusal.
  await area.trigger('touchmove', { touches: [{ clientX: 0, clientY: 400 }] })
  await area.trigger('touchend')
  const bar = view.get<HTMLElement>('.pull').element
  expect(bar.style.height).toBe('56px')
  await nth(1).refuse('busy')
  expect(bar.style.height).toBe('0px')
})

it('shows its refresher for a reload, but not when it is only brought up to date', async () => {
  const list = listOfTwo()
  const view = mount(() => h(PagedList, { list, fill: true }))
  const height = () => view.get<HTMLElement>('.pull').element.style.height
  void list.reload()
  await nth(0).respond(['a', 'b'])

  void list.update()
  await flushPromises()
  expect(height()).toBe('0px')
  await nth(1).refuse('offline')
  // The repeat of a failed update is as quiet as the update itself: a third request goes out and
  // the bar stays closed. A reload opens it.
  reconnect()
  await flushPromises()
  expect([requests.length, height()]).toEqual([3, '0px'])
  void list.reload()
  await flushPromises()
  expect(height()).toBe('56px')
})
