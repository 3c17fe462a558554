/*
 * Checks that an activity with a start and an end, but no sign-up times, lists only its time, type
 * and number of people.
 */
import { shallowMount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readEvent } from '@/community/api/records/event'
import DetailActivity from './DetailActivity.vue'
import FactList from './FactList.vue'
import '../texts'

it('names no time to sign up for an activity that has none', () => {
  setActivePinia(createPinia())
  const activity = readEvent({ id: 31, start_time: '2027-01-01 04:30', end_time: '2027-01-01 08:30' })
  // `FactList` is rendered for real because the labels are read from its `dt` elements; other
  // child components stay stubs.
  const page = shallowMount(DetailActivity, {
    props: { activity },
    global: { plugins: [texts], stubs: { FactList: false } },
  })
  const facts = page.getComponent(FactList).findAll('dt')
  expect(facts.map((label) => label.text())).toEqual(['时间', '类型', '人数'])
})
