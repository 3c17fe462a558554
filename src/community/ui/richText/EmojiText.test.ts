/*
 * Checks that entities are decoded just once, typed tags stay visible and a known emoji code
 * leaves no text.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import EmojiText from './EmojiText.vue'

it('shows the characters that entities stand for, and tags as they were typed', () => {
  const text = '风很大&nbsp;&amp;&nbsp;&ldquo;冷&rdquo;[Kiss] a<b &lt;b>x</b> R&D;'
  expect(mount(EmojiText, { props: { text } }).text()).toBe('风很大 & “冷” a<b <b>x</b> R&D;')
})
