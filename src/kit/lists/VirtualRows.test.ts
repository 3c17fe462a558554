/*
 * Mounts the rows under a fake screen of 430 by 932 pixels and checks that all 14 are rendered
 * without a scroll event.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import VirtualRows from './VirtualRows.vue'

const TALL_SCREEN = new DOMRect(0, 0, 430, 932)

class ScreenObserver implements ResizeObserver {
  constructor(private readonly report: ResizeObserverCallback) {}
  observe(target: Element): void {
    const sizes = { borderBoxSize: [], contentBoxSize: [], devicePixelContentBoxSize: [] }
    // A browser's observer reports after `observe` has returned, so this one defers its report,
    // too.
    queueMicrotask(() => this.report([{ target, contentRect: TALL_SCREEN, ...sizes }], this))
  }
  unobserve(): void {}
  disconnect(): void {}
}

it('shows all rows that the screen has room for before anybody scrolls', async () => {
  vi.stubGlobal('ResizeObserver', ScreenObserver)
  const rows = Array.from({ length: 14 }, (_, index) => h('b', { key: index }))
  const view = mount(VirtualRows, { props: { look: 'cells' }, slots: { default: () => rows } })
  await new Promise(requestAnimationFrame)
  await flushPromises()
  expect(view.findAll('b')).toHaveLength(14)
})
