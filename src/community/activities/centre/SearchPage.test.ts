/*
 * Submits the search form and compares the requests that reach the activities API with the
 * expected ones.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { getEventList } from '@/community/api/events'
import SearchPage from './SearchPage.vue'

vi.mock('@/community/api/events', () => ({ getEventList: vi.fn(async () => []) }))

// An empty input asks nothing, blanks alone are sent untouched, and blanks around a word are cut
// off.
it.each([
  ['', []],
  ['  ', [{ page: 1, search: '  ' }]],
  [' 日出 ', [{ page: 1, search: '日出' }]],
])('searches the activities for "%s": %j', async (typed, asked) => {
  vi.mocked(getEventList).mockClear()
  const view = mount(SearchPage, { global: { mocks: { $t: String } } })
  await view.get('input').setValue(typed)
  await view.get('form').trigger('submit')
  expect(vi.mocked(getEventList).mock.calls.flat()).toEqual(asked)
})
