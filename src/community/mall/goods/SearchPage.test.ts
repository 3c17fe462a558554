/*
 * Checks that a search made at an awkward moment still ends up in the right member's stored list,
 * with the newest term first. The page is mounted with its children stubbed, and the searches come
 * as events from the search bar. Each list is stored under the member's uid.
 */
import { shallowMount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { webStorage } from '@/kit/storage'
import { readCommunityUser } from '@/community/api/records/session'
import { isResolve, onLaunched } from '@/community/core/launched'
import { useSession } from '@/community/store'
import TopSearch from '@/community/ui/shop/bars/TopSearch.vue'
import SearchPage from './SearchPage.vue'

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ query: {} }),
  // Runs the load and show handlers during setup, since no real page opens here.
  onLoad: (run: () => void) => run(),
  onShow: (run: () => void) => run(),
}))
vi.mock('@/community/core/routes')
vi.mock('@/community/api/mallGoods')

it('keeps the earlier searches when the next one comes before they show', async () => {
  setActivePinia(createPinia())
  useSession().userInfo = readCommunityUser({ uid: 8 })
  webStorage.set('mallSearches:8', ['头盔'])
  const search = shallowMount(SearchPage, { global: { mocks: { $t: String } } }).getComponent(TopSearch)

  // `isResolve` hasn't been called yet, so this search comes before the launch is done. It must be
  // added to the stored list, not replace it.
  search.vm.$emit('search', '手套')
  await vi.waitFor(() => expect(webStorage.get('mallSearches:8')).toEqual(['手套', '头盔']))
})

it("keeps a member's searches out of the guests' list when the login lapses meanwhile", async () => {
  setActivePinia(createPinia())
  const session = useSession()
  session.userInfo = readCommunityUser({ uid: 7 })
  webStorage.set('mallSearches:7', ['头盔'])
  const search = shallowMount(SearchPage, { global: { mocks: { $t: String } } }).getComponent(TopSearch)
  isResolve()
  await onLaunched

  // The page was opened by member 7, so the search after the logout still belongs to that list and
  // not to the one without a uid, which is the guests'.
  session.logout()
  search.vm.$emit('search', '手套')
  await vi.waitFor(() => expect(webStorage.get('mallSearches:7')).toEqual(['手套', '头盔']))
  expect(webStorage.get('mallSearches:')).toBe('')
})
