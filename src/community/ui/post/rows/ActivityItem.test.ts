/*
 * Mounts an activity's row and checks its period: short dates across days, one date with two clock
 * times within a day, unrecognised text unchanged, and nothing for null. Dashes and slashes in
 * dates both work.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { readEvent } from '@/community/api/records/event'
import ActivityItem from './ActivityItem.vue'

it.each([
  ['2026-12-30 09:00', '2027/01/02 18:00', '12.30-01.02'],
  ['2026-12-30 09:00', '2026-12-30 18:00', '12.30 09:00-18:00'],
  ['12月30日 09:00', '12月30日 18:00', '12月30日 09:00-12月30日 18:00'],
  [null, null, ''],
])('tells when an activity from %s to %s takes place', (start_time, end_time, expected) => {
  const row = mount(ActivityItem, {
    props: { activityItem: readEvent({ id: 7, price_type: 1, start_time, end_time }) },
    global: { mocks: { $t: String }, stubs: { AgrImg: true, AppTag: true } },
  })
  expect(row.text()).toBe(expected)
})
