/*
 * Plays pointer gestures on the sheet and checks where its top comes to rest. The helper mounts
 * the sheet, sends one press, two moves and a release with chosen times, and reads `curTop` from
 * the first `getEndDetail` event. The table varies way, duration and props around one pair of
 * limits; a last test covers the scroll position of the content.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import YouTouchbox from './YouTouchbox.vue'

/** Drags the sheet by so many px in so many ms and answers where it rests. */
async function drag(props: object, way: number, ms: number): Promise<number | undefined> {
  // The limits are worked out from a height, so it is fixed at 800.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800)
  const view = mount(YouTouchbox, { props })
  await nextTick()
  const sheet = view.get('section').element
  const at = (type: string, clientY: number, time: number) => {
    const event = new PointerEvent(type, { clientY, isPrimary: true, bubbles: true })
    // An event's own `timeStamp` can't be assigned, so a property on the object hides it. The
    // speed of a flick then doesn't depend on how fast the test runs.
    Object.defineProperty(event, 'timeStamp', { value: time })
    sheet.dispatchEvent(event)
  }
  document.body.append(view.element)
  at('pointerdown', 0, 0)
  at('pointermove', way / 2, ms / 2)
  at('pointermove', way, ms)
  at('pointerup', way, ms)
  const detail = view.emitted<[{ curTop: number }]>('getEndDetail')?.[0]?.[0]
  view.unmount()
  return detail?.curTop
}

/**
 * In a height of 800 the high place is 800 - 0.9 * 800 = 80 and the low one 800 - 200 = 600, where
 * the drags start. So -100 without `auto` ends at 500, and -560 without `limit` at 40.
 */
const SHEET = { maxTop: 0.9, minTop: 200 }

it.each<[string, object, number, number, number]>([
  ['a short flick goes to the far place', {}, -60, 50, 80],
  ['a slow drag past the middle goes on', {}, -400, 1000, 80],
  ['a slow drag that ends before it goes back', {}, -100, 1000, 600],
  ['it stays where it is let go', { auto: false }, -100, 1000, 500],
  ['it stops at the high place', { auto: false }, -700, 1000, 80],
  ['without a limit it goes further', { auto: false, limit: false }, -560, 1000, 40],
])('%s', async (_, props, way, ms, top) => {
  expect(await drag({ ...SHEET, ...props }, way, ms)).toBeCloseTo(top)
})

it('shows the start of its content again when it comes down', async () => {
  const view = mount(YouTouchbox, { props: { initTop: 'max' } })
  await nextTick()
  const content = view.get('.content').element
  content.scrollTop = 99
  view.vm.updateInitTop('min')
  await nextTick()
  expect(content.scrollTop).toBe(0)
})
