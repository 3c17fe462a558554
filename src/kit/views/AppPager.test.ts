/*
 * Mounts the pager with fake timers to check which page changes it reports and with what source,
 * and that it corrects an index its items no longer reach.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import AppPager from './AppPager.vue'

const point = (type: string, clientX: number) =>
  new PointerEvent(type, { clientX, clientY: 0, isPrimary: true, bubbles: true })

it('names what turned the page, and hears no echo of its own turn', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance'] })
  const pager = mount(AppPager, {
    props: {
      items: ['a', 'b', 'c'],
      index: 0,
      autoplay: 5000,
      'onUpdate:index': (index: number) => void pager.setProps({ index }),
    },
    attachTo: document.body,
  })
  // With a width of 300, the drag from 250 to 20 covers 230 pixels, more than three quarters of a
  // page.
  vi.spyOn(pager.element, 'clientWidth', 'get').mockReturnValue(300)
  await nextTick()

  pager.element.dispatchEvent(point('pointerdown', 250))
  window.dispatchEvent(point('pointermove', 200))
  window.dispatchEvent(point('pointermove', 20))
  window.dispatchEvent(point('pointerup', 20))
  await vi.advanceTimersByTimeAsync(1000)

  await pager.setProps({ index: 0 })
  await vi.advanceTimersByTimeAsync(1000)
  await vi.advanceTimersByTimeAsync(5000)

  // The parent hands each new index back as a prop. That echo must not add a "program" entry after
  // the touch or the autoplay.
  expect(pager.emitted('change')).toEqual([
    [{ index: 1, source: 'touch' }],
    [{ index: 0, source: 'program' }],
    [{ index: 1, source: 'autoplay' }],
  ])
  pager.unmount()
})

it('tells its parent which page shows once the last one is gone', async () => {
  const pager = mount(AppPager, { props: { items: ['a', 'b', 'c'], index: 2 } })
  // Index 2 is past the end of two items, so the pager asks for 1.
  await pager.setProps({ items: ['a', 'b'] })
  expect(pager.emitted('update:index')).toEqual([[1]])
})
