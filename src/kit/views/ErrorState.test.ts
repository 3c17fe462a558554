/*
 * Checks the wording of an error with and without a remedy of its own.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import ErrorState from './ErrorState.vue'

it('calls it a failure only where trying again can help', () => {
  const message = 'Add a vehicle first'
  const textOf = (remedy?: { text: string; run: () => void }) =>
    mount(ErrorState, { props: { message, remedy } }).text()
  expect(textOf()).toMatch(/^加载失败.*Add a vehicle first.*重试/s)
  // The anchor at the start rules out the failure title before the message.
  expect(textOf({ text: 'Add', run: () => {} })).toMatch(/^Add a vehicle first\s*Add$/)
})
