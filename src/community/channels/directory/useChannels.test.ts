/*
 * Tests how changes to the member's channels are shown, saved and taken back, against a mocked
 * back-end. The tabs of the home page stand for what is stored, and the tests change them by hand
 * to play a save that went through. One letter is one channel, so an arrangement reads as a
 * string.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { type Channel, saveChannelList, showChannelList } from '@/community/api/channels'
import { indexInfo } from '@/community/api/home'
import { useChannels } from './useChannels'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/channels')
vi.mock('@/community/api/home')

const channel = (id: string, fields: Partial<Channel> = {}): Channel => ({
  ...{ id, sign: '', title: id, summary: '', image: '', is_fixed: false },
  ...fields,
})
const ids = (list: Channel[]) => list.map(({ id }) => id).join('')
const extra = channel('e')

/** The home page has one tab for each letter. */
function showTabs(letters: string): void {
  const tabs = [...letters].map((id) => ({
    id,
    sign: '',
    title: id,
    recommend_open: false,
    recommend_first_open: false,
  }))
  vi.mocked(indexInfo).mockResolvedValue({
    hot_search: [],
    nav: [],
    channel_list: tabs,
    index_top: [],
    announce: [],
  })
}

async function load() {
  const state = useChannels()
  await state.channels.reload()
  return state
}

beforeEach(() => {
  vi.mocked(saveChannelList).mockReset().mockResolvedValue('')
  // The list of channels may lack one that is a tab.
  vi.mocked(showChannelList).mockResolvedValue([
    extra,
    channel('d'),
    channel('B', { is_fixed: true }),
    channel('a'),
  ])
  showTabs('aBcd')
})

it('moves channels around a fixed one, and sends only the latest of the changes made meanwhile', async () => {
  const { list, moreList, move, add, remove } = await load()

  // The move takes `a` behind `c` and `d` while `B` stays second: `cBda`, which is sent at once.
  // Adding makes it `cBdae` and removing `cBae`, both while the first request runs, so the middle
  // one is never sent.
  await Promise.all([move(0, 2), add(extra), remove(channel('d'))])

  expect([ids(list.value), ids(moreList.value)]).toEqual(['cBae', 'd'])
  expect(vi.mocked(saveChannelList).mock.calls.map(([sent]) => sent.join(''))).toEqual(['cBda', 'cBae'])
})

it('returns to the last saved arrangement when a change is lost', async () => {
  const { list, add, remove } = await load()
  await add(extra)

  vi.mocked(saveChannelList).mockRejectedValue({ code: 0, message: '网络繁忙' })
  await remove(channel('a'))

  // The tabs still say `aBcd`; the `e` shows that the list returns to the last successful save,
  // not to what was first loaded.
  expect(ids(list.value)).toBe('aBcde')
})

it('keeps a change that was stored although its answer is lost', async () => {
  const { list, remove } = await load()
  vi.mocked(saveChannelList).mockRejectedValue({ code: 0, message: '网络繁忙', isUnanswered: true })
  // The back-end has stored the removal. Reading the tabs again gives the ids that were sent,
  // which proves the save.
  showTabs('Bcd')
  await remove(channel('a'))

  expect(ids(list.value)).toBe('Bcd')
})

it('shows a change that was still on its way when the page opened again', async () => {
  const { remove } = await load()
  let store = () => {}
  vi.mocked(saveChannelList).mockReturnValue(new Promise((resolve) => (store = () => resolve(''))))
  const removal = remove(channel('a'))
  const reopened = load()
  await Promise.resolve()
  // The tabs change only now, so a reopened page that had read them without waiting for the save
  // would show `aBcd`.
  showTabs('Bcd')
  store()
  await removal

  expect(ids((await reopened).list.value)).toBe('Bcd')
})
