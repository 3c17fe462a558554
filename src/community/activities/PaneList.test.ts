/*
 * Mounts `PaneList` over a real paged list whose rows all have an empty id: three such rows must
 * still render the slot three times.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { h } from 'vue'
import { usePagedList } from '@/kit/lists'
import PaneList from './PaneList.vue'

it('shows all rows that come without an id', async () => {
  const list = usePagedList(async () => [{ id: '' }, { id: '' }, { id: '' }])
  await list.reload()
  const view = mount(PaneList<{ id: string }>, { props: { list }, slots: { default: () => h('b') } })
  await flushPromises()
  expect(view.findAll('b')).toHaveLength(3)
})
