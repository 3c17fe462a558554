/*
 * Checks that quick changes of nearness leave one drawing under way. The mock hands over the
 * page's own callback, so the test decides when the reader is near.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import PdfPage from './PdfPage.vue'

const view = vi.hoisted(() => ({ change: (_isNear: boolean): void => {} }))
vi.mock('@/kit/views/measure', () => ({
  useView: (_zone: unknown, onChange: typeof view.change) => (view.change = onChange),
}))

test('draws once at a time, also if the reader comes back before the page has loaded', async () => {
  const drawings: { cancel: ReturnType<typeof vi.fn> }[] = []
  const render = () => {
    // Never finishes, so a drawing stays under way unless it is cancelled.
    const drawing = { cancel: vi.fn(), promise: new Promise(() => {}) }
    drawings.push(drawing)
    return drawing
  }
  const pdf = { getPage: async () => ({ getViewport: () => ({ width: 3, height: 4 }), render }) }
  mount(PdfPage, { props: { pdf: pdf as never, number: 1, shape: 1 } })
  // All three changes come before `getPage` has answered.
  for (const isNear of [true, false, true]) view.change(isNear)
  await flushPromises()
  expect(drawings.filter(({ cancel }) => !cancel.mock.calls.length)).toHaveLength(1)
})
