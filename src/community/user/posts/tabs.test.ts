/*
 * Checks that returning to a post tab reloads it without dropping the further pages that the
 * reader has already opened.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { readPost } from '@/community/api/records/post'
import { usePostTabs } from './tabs'

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ query: {}, isVisible: true }),
  // Runs the callback at once and returns an empty cancel function, so the test needn't wait out
  // the 300 ms switch delay.
  usePageTimer: () => ({ after: (_ms: number, run: () => void) => (run(), () => {}) }),
}))

it('loads a tab anew when the reader returns to it, and keeps what they have read', async () => {
  setActivePinia(createPinia())
  let title = 'old'
  const { tabs, current, loadCurrent } = usePostTabs(async (_, page) => ({
    rows: Array.from({ length: 10 }, (_, index) => readPost({ id: page * 10 + index, title })),
    total: 30,
  }))
  await loadCurrent()
  const list = tabs.value[0]?.list
  // Brings the list to two pages of 10 rows, hence the 20 titles expected at the end.
  await list?.loadMore()

  current.value = 1
  await flushPromises()
  title = 'new'
  current.value = 0
  await flushPromises()
  expect(list?.rows.map((post) => post.title)).toEqual(Array(20).fill('new'))
})
