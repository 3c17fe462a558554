/*
 * Checks `useDrag` on draggable areas around a button, to which the tests send pointer events.
 * Each test collects what the handlers and the button report in a list, so the expected array
 * proves the order as well as the receiver.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, useTemplateRef } from 'vue'
import { useDrag } from './drag'

it('gives a drag to the innermost layer that wants it, and no click to what lies under it', async () => {
  const heard: string[] = []
  const layer = (name: string, wants: (x: number) => boolean) =>
    defineComponent((_, { slots }) => {
      useDrag(useTemplateRef<HTMLElement>('area'), {
        axis: 'x',
        start: ({ x }) => wants(x),
        move: () => {},
        end: ({ x }) => heard.push(`${name} ${x}`),
        cancel: () => {},
      })
      return () => h('div', { ref: 'area' }, slots.default?.())
    })
  const outer = layer('outer', () => true)
  const inner = layer('inner', (x) => x < 0)
  const view = mount(
    () => h(outer, () => h(inner, () => h('button', { onClick: () => heard.push('click') }))),
    { attachTo: document.body },
  )
  await nextTick()

  const button = view.get('button').element
  const drag = (x: number, y: number) => {
    const at = (type: string, clientX: number, clientY: number) =>
      button.dispatchEvent(new PointerEvent(type, { clientX, clientY, isPrimary: true, bubbles: true }))
    at('pointerdown', 0, 0)
    at('pointermove', x, y)
    at('pointerup', x, y)
    button.click()
  }
  // The pointerdown bubbles from the button, so the inner layer judges each move first. It takes
  // -40, and `owner` then keeps the outer one out; at 40 its `start` returns false and the outer
  // layer gets the drag.
  drag(-40, 3)
  await new Promise((resolve) => setTimeout(resolve))
  drag(40, 3)
  await new Promise((resolve) => setTimeout(resolve))
  // Neither becomes a drag, so both clicks come through: 2 px is below `MIN_DRAG_PX`, and 40 px
  // down against 4 px sideways fails the x axis.
  drag(2, 1)
  drag(4, 40)

  expect(heard).toEqual(['inner -40', 'outer 40', 'click', 'click'])
  view.unmount()
})

it('leaves a quick finger to the page where it has to rest first, and a tap, but no long hold, to what lies there', async () => {
  vi.useFakeTimers()
  const heard: string[] = []
  const list = defineComponent((_, { slots }) => {
    useDrag(useTemplateRef<HTMLElement>('area'), {
      axis: 'both',
      rest: true,
      move: ({ x }) => heard.push(`move ${x}`),
      end: () => heard.push('end'),
      cancel: () => {},
    })
    return () => h('div', { ref: 'area' }, slots.default?.())
  })
  const view = mount(() => h(list, () => h('button', { onClick: () => heard.push('click') })), {
    attachTo: document.body,
  })
  await nextTick()

  const button = view.get('button').element
  const at = (type: string, clientX: number) => {
    const event = new PointerEvent(type, { clientX, pointerType: 'touch', isPrimary: true, bubbles: true })
    // The fake clock doesn't reach events.
    button.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: performance.now() }))
  }
  const touch = (rest: number, x: number) => {
    at('pointerdown', 0)
    vi.advanceTimersByTime(rest)
    if (x) at('pointermove', x)
    at('pointerup', x)
    const isTap = button.dispatchEvent(new Event('touchend', { bubbles: true, cancelable: true }))
    if (isTap) button.click()
    vi.runAllTimers()
  }
  // A move after 100 ms comes before `REST_MS`, so the drag is refused and the click stays. After
  // 300 ms the drag has begun: a move swallows the click, while letting go in place gives both end
  // and click. 600 ms is past `HOLD_MS`, so `preventTap` stops the click.
  touch(100, 40)
  touch(300, 40)
  touch(300, 0)
  touch(600, 0)
  expect(heard).toEqual(['click', 'move 40', 'end', 'end', 'click', 'end'])
  view.unmount()
  vi.useRealTimers()
})
