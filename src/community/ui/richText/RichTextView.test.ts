/*
 * Lets the first of two pictures fail and expects two `updImageUrls` events: both addresses at
 * first, then only the remaining one.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import RichTextView from './RichTextView.vue'

it('no longer names a picture that failed to load, which a poster would show as a gap', async () => {
  const text = mount(RichTextView, {
    props: { content: '<p><img src="gone.jpg"></p><p><img src="lake.jpg"></p>' },
  })
  await text.get('img').trigger('error')
  expect(text.emitted('updImageUrls')).toEqual([[['gone.jpg', 'lake.jpg']], [['lake.jpg']]])
})
