/*
 * Mounts the page of the member's activities with stubbed children, to check that an own
 * activity's sign-up time appears if it has one and is left out otherwise.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { texts } from '@/kit/text'
import { readEvent } from '@/community/api/records/event'
import MyActivitiesPage from './MyActivitiesPage.vue'
import '../texts'

vi.mock('./useMyActivities', () => ({ useMyActivities: () => ({ kinds: ['my_event'], lists: {} }) }))

it.each([
  ['names', { enroll_start_time: '2027-01-01 08:00', enroll_end_time: '2027-01-02 08:00' }, true],
  ['leaves out', {}, false],
])('%s the time to sign up for an own activity', (_, times, isNamed) => {
  const row = readEvent({ id: 31, ...times })
  // One stub serves as pager, list and item: it renders its default slot once with `index` and
  // `row`, so the page's own markup inside the nested slots gets rendered.
  const withSlot = defineComponent(
    (_, { slots }) =>
      () =>
        h('div', slots.default?.({ index: 0, row })),
  )
  const page = mount(MyActivitiesPage, {
    global: {
      plugins: [texts],
      stubs: { UniNavBar: true, TabPager: withSlot, PaneList: withSlot, ActivityItem: withSlot },
    },
  })
  expect(page.text().includes('报名时间')).toBe(isNamed)
})
