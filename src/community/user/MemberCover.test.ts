/*
 * Fires `error` and `load` at the cover's `img` by hand: the element stays mounted throughout, and
 * only its visibility changes.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import MemberCover from './MemberCover.vue'

it('shows no frame of a broken picture, and the picture once it loads after all', async () => {
  const picture = mount(MemberCover, { props: { src: 'lake.jpg' }, attachTo: document.body }).get('img')
  await picture.trigger('error')
  expect(picture.isVisible()).toBe(false)
  await picture.trigger('load')
  expect(picture.isVisible()).toBe(true)
})
