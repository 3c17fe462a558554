/*
 * These tests run the device list against a fake camera whose memory card is the array `card`. The
 * plug-in's HTTP handler answers listings from it through `respond` and deletions through
 * `onDelete`, so a test changes `card`, `isBusy`, `silentCamera`, `ssid` or `onDelete` and then
 * looks at the rows and the toast. All of these are set anew before each test, and the session
 * cache is emptied, since it would otherwise carry rows from one test into the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { asList, asRecord, asText, parseJson } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { useDvrStore } from '../store'
import { givePlugin, SERVER, useNewPhone } from '../testPlugin'
import { forgetRecordings, listSessionCache } from './listing'
import { useDeviceList } from './useDeviceList'

vi.mock('@/kit/feedback', () => ({
  confirm: async () => true,
  toast: vi.fn(),
  showLoading() {},
  hideLoading() {},
}))

const named = (prefix: string, count: number) =>
  Array.from({ length: count }, (_, index) => `${prefix}${index}`)

let card: string[]
let isBusy: boolean
let silentCamera: string
let ssid: string
/** What becomes of a deletion. */
let onDelete: (names: unknown[]) => object

const answer = (body: object) => ({ ok: true, body })
/**
 * A name's number counts down from 99, so the card's order runs from new to old: `front0` gives
 * `1:99`, `front24` gives `1:75`, and `front-new3` gives `2:96`, later than both. A name without a
 * number, such as `front-other`, counts as 0.
 */
const timeOf = (name: string) => `${name.includes('new') ? 2 : 1}:${99 - Number(/\d+$/.exec(name))}`

function erase(names: unknown[]): object {
  card = card.filter((name) => !names.includes(name))
  return answer({ code: 0 })
}

/** Its response gets lost, whatever has become of the deletion itself. */
const unanswered =
  (fate: (names: unknown[]) => unknown = () => {}): typeof onDelete =>
  (names) => {
    fate(names)
    return { ok: false, message: 'lost' }
  }

/**
 * Pages hold ten names and start at the offset `from`, so 25 recordings asked from 20 give five.
 * The camera is matched by prefix, which makes `front-new0` a front recording. A busy or silent
 * camera still answers, but with a refusing code.
 */
function respond({ searchParams }: URL): object {
  if (isBusy || searchParams.get('camera') === silentCamera) return { code: 500, code_text: 'busy' }
  const { camera = '', from } = Object.fromEntries(searchParams)
  const names = card.filter((name) => name.startsWith(camera)).slice(Number(from), Number(from) + 10)
  return { code: 0, data: { files: names.map((name) => ({ name, url: name, time: timeOf(name) })) } }
}

async function openList() {
  const page = useDeviceList()
  await page.open()
  return { ...page, names: () => page.list.rows.map(({ name }) => name) }
}

useNewPhone()
beforeEach(() => {
  card = [...named('front', 25), ...named('rear', 25)]
  isBusy = false
  silentCamera = ''
  ssid = 'DVR'
  onDelete = erase
  listSessionCache.clear()
  useDvrStore().setSession({ ssid: 'DVR', serverUrl: SERVER })
  givePlugin({
    getCurrentSsid: () => ({ ssid }),
    // A request with a body is taken for a deletion, and one without for a question to the card.
    httpRequest: ({ url, body }) =>
      body
        ? onDelete(asList(asRecord(parseJson(asText(body))).paths))
        : answer(respond(new URL(asText(url)))),
  })
})

// The event tab first shows ten rows of each camera, so the slice takes `front7` to `front9` and
// `rear0`. The offsets must fall from 10 to 7 and from 10 to 9; left at 10, the next pages would
// skip four recordings. 50 less 4 leaves 46.
test('a delete on the event tab skips no recording of either camera', async () => {
  const { list, switchTab, remove, names } = await openList()
  await switchTab('event')
  await remove(list.rows.slice(7, 11))
  while (list.status === 'more') await list.loadMore()
  expect(names()).toHaveLength(46)
  expect(names().sort()).toEqual([...card].sort())
})

// `gone` counts how many of the two rows, starting at index 7, leave the list. With 15 later
// recordings on top, `front7` sits at index 22, so a look at the first page alone would take it
// for deleted. An empty card of another camera must not pass for a deletion either.
test.each<[string, typeof onDelete, shown: string, gone: number]>([
  ['is refused', () => answer({ code: 9, code_text: 'locked' }), 'locked', 0],
  ['never arrives', unanswered(), 'lost', 0],
  ['is done, but not confirmed', unanswered(erase), '已删除', 2],
  ['is half done', unanswered(([first]) => erase([first])), 'lost', 1],
  [
    'never arrives, while later recordings push the others down',
    unanswered(() => card.unshift(...named('front-new', 15))),
    'lost',
    0,
  ],
  [
    'never arrives, since the phone has moved to another camera',
    unanswered(() => ([ssid, card] = ['another', []])),
    'lost',
    0,
  ],
  ['is done by a camera that then falls silent', unanswered((names) => (isBusy = !!erase(names))), 'lost', 0],
])('a deletion that %s', async (_, fate, shown, gone) => {
  const { list, selection, remove, names } = await openList()
  const before = names()
  selection.startEdit()
  onDelete = fate
  await remove(list.rows.slice(7, 9))
  expect(JSON.stringify(vi.mocked(toast).mock.lastCall)).toContain(shown)
  expect(names()).toEqual(before.toSpliced(7, gone))
  // Edit mode ends only when both rows are gone, so the rider can try again with what is left.
  expect(selection.editing).toBe(gone < 2)

  isBusy = false
  // An unconfirmed deletion leaves its cache entry stale, so this opening has to ask the camera
  // again.
  const next = (await openList()).names()
  expect(next).toEqual(card.slice(0, next.length))
})

test('recordings made meanwhile neither repeat rows nor end the list', async () => {
  const { list, names } = await openList()
  card.unshift(...named('front-new', 3))
  await list.loadMore()
  // The offset is 10, and three new files have moved `front7` there. The page brings `front7` to
  // `front16`, of which three are known, which makes 17 rows.
  expect(names()).toEqual(named('front', 17))
  card.unshift(...named('front-newer', 10))
  await list.loadMore()
  // At offset 20 the camera now returns `front7` to `front16` again, a full page with nothing new.
  // The load must go on by itself to offset 30, where `front17` to `front24` follow.
  expect(names()).toEqual(named('front', 25))
})

test('a page that fails is told, and can be tried again', async () => {
  const { list, names } = await openList()
  isBusy = true
  await list.loadMore()
  expect(toast).toHaveBeenLastCalledWith(expect.objectContaining({ text: 'busy' }))
  isBusy = false
  await list.loadMore()
  expect(names()).toEqual(named('front', 20))
})

test('emergency recordings of a camera that did not respond are missed aloud, and asked for again', async () => {
  silentCamera = 'rear'
  const { list, switchTab, names } = await openList()
  await switchTab('event')
  expect(names()).toEqual(named('front', 10))
  expect(toast).toHaveBeenLastCalledWith('有摄像头没有响应，部分视频未显示')

  silentCamera = ''
  await list.reload()
  expect(names()).toEqual([...named('front', 10), ...named('rear', 10)])

  silentCamera = 'rear'
  while (list.status === 'more' && !list.failure) await list.loadMore()
  // The front camera still brings 10 and then 5 rows, which makes 35. Only the load after that has
  // nothing new to show, so only there does the rear camera's refusal become a failure.
  expect([names().length, list.failure]).toEqual([35, 'busy'])
  silentCamera = ''
  while (list.status === 'more') await list.loadMore()
  expect(names().sort()).toEqual([...card].sort())
})

test("the cache serves the next opening, but never another camera's rows nor deleted ones", async () => {
  await openList()
  card = ['front-other']
  expect((await openList()).names()).toEqual(named('front', 10))

  useDvrStore().setSession({ ssid: 'another' })
  const { list, remove, names } = await openList()
  expect(names()).toEqual(['front-other'])
  await remove(list.rows)
  // Deleting the only row empties the listing, which removes its cache entry, so this opening asks
  // the card.
  expect((await openList()).list.status).toBe('empty')
})

test('what is deleted leaves its own tab, also if the rider turns to another one before the question comes', async () => {
  const { list, switchTab, remove, names } = await openList()
  // The removal isn't awaited yet, so the tab changes while the question is pending.
  const removing = remove(list.rows.slice(0, 2))
  await switchTab('rearVideo')
  await removing
  expect(card).toHaveLength(48)
  await switchTab('frontVideo')
  expect(names()).toEqual(named('front', 10).slice(2))
})

test('a list that shows when the card has been formatted becomes empty', async () => {
  const { list } = await openList()
  card = []
  forgetRecordings()
  await vi.waitFor(() => expect(list.status).toBe('empty'))
})
