/*
 * Sends pointer events to the control and checks which command it emits, unlock-start or
 * lock-start. Time runs on a fake clock, 200 ms after each event and 2000 ms more at the end, so a
 * press without a release lasts 2200 ms.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import SlideUnlock from './SlideUnlock.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const SLIDE = ['pointerdown', 'pointermove', 'pointermove']

it.each([
  ['a finished slide unlocks', 'locked', [...SLIDE, 'pointerup'], ['unlock-start']],
  ['a slide that the system cancels does nothing', 'locked', [...SLIDE, 'pointercancel'], []],
  ['a long press locks', 'unlocked', ['pointerdown'], ['lock-start']],
  ['a short press that leaves the control does nothing', 'unlocked', ['pointerdown', 'pointerleave'], []],
  ['a short press of two fingers does nothing', 'unlocked', ['pointerdown', 'pointerdown', 'pointerup'], []],
] as const)('%s', async (_, value, events, commands) => {
  // Both hooks give their consent at once, so the gesture alone decides the outcome.
  const allow = (resolve: () => void) => resolve()
  const view = mount(SlideUnlock, {
    props: { value, onBeforeUnlock: allow, onBeforeLock: allow },
    attachTo: document.body,
  })
  await vi.advanceTimersByTimeAsync(0)

  for (const [step, type] of events.entries()) {
    // The pointer moves 150 pixels with each step: a slide goes from 0 over 150 to 300.
    const event = new PointerEvent(type, { clientX: 150 * step, isPrimary: true, bubbles: true })
    view.get('button').element.dispatchEvent(event)
    await vi.advanceTimersByTimeAsync(200)
  }
  await vi.advanceTimersByTimeAsync(2000)

  // Other emitted events are left out, since just the commands matter here.
  expect(Object.keys(view.emitted()).filter((name) => name.endsWith('-start'))).toEqual(commands)
  view.unmount()
})
