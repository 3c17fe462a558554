import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import OfficialCard from './OfficialCard.vue'

it('shows a summary without the blanks that its HTML has left', () => {
  const summary = '链条&nbsp;与&NBSP;胎压'
  const message = { id: '1', tid: '2', title: '春季保养', summary, logo: '', create_time: '' }
  expect(mount(OfficialCard, { props: { message } }).text()).toContain('链条与胎压')
})
