/*
 * Mounts the card with a summary that holds space entities in lower and upper case, and checks
 * that both vanish while `[Kiss]` becomes an image.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import OfficialCard from './OfficialCard.vue'

it('shows a summary without the blanks that its HTML has left, and draws its emoji', () => {
  const summary = '链条&nbsp;与&NBSP;胎压[Kiss]'
  const message = { id: '1', tid: '2', title: '春季保养', summary, logo: '', create_time: '' }
  const card = mount(OfficialCard, { props: { message } })
  expect(card.text()).toMatch(/链条与胎压$/)
  expect(card.find('img[alt="[Kiss]"]').exists()).toBe(true)
})
