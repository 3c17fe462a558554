import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import SlideUnlock from './SlideUnlock.vue'
import type { LockState } from './useBlue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const SLIDE = ['pointerdown', 'pointermove', 'pointermove']

async function touch(events: readonly string[], props: { value: LockState; disabled?: boolean }) {
  const allow = (resolve: () => void) => resolve()
  const view = mount(SlideUnlock, {
    props: { ...props, onBeforeUnlock: allow, onBeforeLock: allow },
    attachTo: document.body,
  })
  await vi.advanceTimersByTimeAsync(0)

  for (const [step, type] of events.entries()) {
    const event = new PointerEvent(type, { clientX: 150 * step, isPrimary: true, bubbles: true })
    view.get('button').element.dispatchEvent(event)
    if (type !== 'pointerup') await vi.advanceTimersByTimeAsync(200)
  }
  await vi.advanceTimersByTimeAsync(2000)
  const emitted = view.emitted()
  view.unmount()
  return emitted
}

it.each([
  ['a finished slide unlocks', 'locked', [...SLIDE, 'pointerup'], ['unlock-start']],
  ['a slide that the system cancels does nothing', 'locked', [...SLIDE, 'pointercancel'], []],
  ['a long press locks', 'unlocked', ['pointerdown'], ['lock-start']],
  ['a short press that leaves the control does nothing', 'unlocked', ['pointerdown', 'pointerleave'], []],
  ['a short press of two fingers does nothing', 'unlocked', ['pointerdown', 'pointerdown', 'pointerup'], []],
] as const)('%s', async (_, value, events, commands) => {
  const emitted = await touch(events, { value })
  expect(Object.keys(emitted).filter((name) => name.endsWith('-start'))).toEqual(commands)
})

it.each([
  ['a tap', ['pointerdown', 'pointerup', 'click'], 1],
  ['a slide', [...SLIDE, 'pointerup', 'click'], 1],
  ['the start of a scroll', ['pointerdown', 'pointercancel'], 0],
])('while disabled, only says so, once: %s', async (_, events, times) => {
  const { blocked = [], ...others } = await touch(events, { value: 'locked', disabled: true })
  expect(blocked).toHaveLength(times)
  expect(Object.keys(others).filter((name) => /unlock/i.test(name))).toEqual([])
})
