/*
 * Checks that a mounted `ActivityList` applies the bus events about activities to its rows.
 */
import { shallowMount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { readEvent } from '@/community/api/records/event'
import { useRows } from '@/community/core/pagedList'
import ActivityList from './ActivityList.vue'

it('follows what happens to its activities, also while it loads, and drops one that is gone', async () => {
  let ids = [7, 8]
  const list = useRows(async () => ids.map((id) => readEvent({ id, enroll_reality_count: 2 })))
  const view = shallowMount(ActivityList, { props: { list, emptyText: '' } })
  const loaded = list.reload()
  // Emitted while the load is still under way, so the change must outlast the arrival of the rows:
  // the count of 2 becomes 3 for activity 7.
  bus.emit('activityChanged', '7', { is_enroll: true })
  await loaded
  expect(list.rows).toMatchObject([{ is_enroll: true, enroll_reality_count: 3 }, { is_enroll: false }])

  ids = [7]
  bus.emit('activityRefused', '8')
  await vi.waitFor(() => expect(list.rows).toHaveLength(1))
  view.unmount()
})
