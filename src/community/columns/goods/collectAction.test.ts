/*
 * Clicks the collect button twice, the second time while the first request is still pending, and
 * checks that `saved` is emitted once, after the removal.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { removeFavouriteColumn } from '@/community/api/columnFavourites'
import { collectColumn } from '@/community/api/columns'
import CollectAction from './CollectAction.vue'

vi.mock('@/community/api/columnFavourites')
vi.mock('@/community/api/columns')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

it('reports a second thought once it is stored, not while the first is on its way', async () => {
  // Replaced by the promise below, so that the test decides when the first request ends.
  let arrive = () => {}
  vi.mocked(collectColumn).mockReturnValue(new Promise((resolve) => (arrive = () => resolve(''))))
  vi.mocked(removeFavouriteColumn).mockResolvedValue('')
  const view = mount(CollectAction, {
    props: { id: '3', modelValue: false },
    global: { mocks: { $t: String } },
  })
  await view.get('button').trigger('click')
  // Plays the parent's part in `v-model`; without it the second click would still see a column
  // that isn't collected.
  await view.setProps({ modelValue: true })
  await view.get('button').trigger('click')
  await flushPromises()
  expect(view.emitted('saved')).toBeUndefined()

  arrive()
  await flushPromises()
  expect(removeFavouriteColumn).toHaveBeenCalledOnce()
  expect(view.emitted('saved')).toHaveLength(1)
})
