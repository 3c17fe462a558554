/*
 * Checks which chosen pictures the upload field passes on, and through which events. Before each
 * test the picker is set to give the same three files; `choose` mounts the field, taps the add
 * button and waits for the choice to be handled.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { chooseImages } from '@/kit/devices'
import CUpload from './CUpload.vue'

vi.mock('@/kit/devices')

const file = (name: string, size = 10) => ({ path: `_doc/temporary/${name}`, name, size })
/**
 * For an event that was not emitted, `JSON.stringify` gives undefined and `matchAll` throws, so
 * the test fails there.
 */
const names = (events: unknown) =>
  [...JSON.stringify(events).matchAll(/"name":"([^"]+)"/g)].map(([, name]) => name)

async function choose(props: object) {
  const field = mount(CUpload, { props, global: { mocks: { $t: String } } })
  await field.get('.add').trigger('click')
  await flushPromises()
  return field
}

beforeEach(
  () => void vi.mocked(chooseImages).mockResolvedValue([file('a.jpg'), file('b.jpg', 99), file('c.gif')]),
)

it('takes none when one of them doesn’t fit the pattern', async () => {
  const field = await choose({ filePattern: ['jpg$', 'g'] })
  expect(names(field.emitted('invalid')?.[0]?.slice(0, 1))).toEqual(['c.gif'])
  expect(field.emitted('afterRead')).toBeUndefined()
})

it('leaves out what is too large and waits for the page’s word', async () => {
  const onBeforeRead = vi.fn()
  const field = await choose({ maxSize: 50, maxCount: 3, onBeforeRead })
  expect(names(field.emitted('oversize'))).toEqual(['b.jpg'])
  expect(field.emitted('update:modelValue')).toBeUndefined()
  // The page accepts through the callback. Of the sizes 10, 99 and 10, only 99 exceeds the limit
  // of 50, so two names remain.
  onBeforeRead.mock.lastCall?.[0].callback(true)
  expect(names(field.emitted('update:modelValue'))).toEqual(['a.jpg', 'c.gif'])
})
