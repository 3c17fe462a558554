/*
 * Checks the polling and the wait for visibility with fake page hooks. Nothing shows or hides by
 * itself: a test takes the callback last handed to `onShow` or `onHide` and calls it. An effect
 * scope stands for the page, and stopping it ends the polling.
 */
import { expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { onHide, onShow } from './hooks'
import { usePolling, useUntilVisible } from './timers'

/**
 * Hoisted because `vi.mock` moves above the imports, and its factory needs this object.
 */
const ownPage = vi.hoisted(() => ({ isVisible: false }))
vi.mock('./hooks', () => ({ onShow: vi.fn(), onHide: vi.fn(), usePage: () => ownPage }))

it('polls one run at a time, past failures, only while the page shows and the condition holds', async () => {
  vi.useFakeTimers()
  const run = vi.fn(() => new Promise((_, reject) => setTimeout(reject, 2000)))
  const isPending = ref(true)
  const page = effectScope()
  page.run(() => usePolling(1000, run, { when: () => isPending.value }))
  const show = () => vi.mocked(onShow).mock.lastCall?.[0]()
  const hide = () => vi.mocked(onHide).mock.lastCall?.[0]()

  // A run fails after 2 s and the next starts 1 s later, so 7 s hold the starts at 0, 3 and 6 s.
  // The third is still under way when the next step comes, and must not lead to another.
  const steps: [step: () => unknown, runsIn7Seconds: number][] = [
    [() => {}, 0],
    [show, 3],
    [hide, 0],
    [show, 3],
    [() => (isPending.value = false), 0],
    [() => (isPending.value = true), 3],
    [() => page.stop(), 0],
  ]
  for (const [step, runs] of steps) {
    run.mockClear()
    step()
    await vi.advanceTimersByTimeAsync(7000)
    expect(run).toHaveBeenCalledTimes(runs)
  }
  vi.useRealTimers()
})

it('reports only the first of several failed polls in a row', async () => {
  vi.useFakeTimers()
  // One entry per run: `undefined` is a success, which makes the next failure count as a first one
  // again.
  const results = ['first', 'second', undefined, 'after a success', 'again']
  const run = () => {
    const failure = results.shift()
    return failure && Promise.reject(new Error(failure))
  }
  const onFailure = vi.fn()
  const page = effectScope()
  page.run(() => usePolling(1000, run, { onFailure }))
  vi.mocked(onShow).mock.lastCall?.[0]()
  await vi.advanceTimersByTimeAsync(7000)
  expect(onFailure.mock.calls).toEqual([[new Error('first')], [new Error('after a success')]])
  page.stop()
  vi.useRealTimers()
})

it('holds a step back until its page shows again', async () => {
  const step = vi.fn()
  const untilVisible = useUntilVisible()
  const waiting = untilVisible().then(step)
  // Gives `step` the turn in which it would run if the promise had resolved too early.
  await Promise.resolve()
  expect(step).not.toHaveBeenCalled()

  ownPage.isVisible = true
  vi.mocked(onShow).mock.lastCall?.[0]()
  await waiting
  await untilVisible().then(step)
  expect(step).toHaveBeenCalledTimes(2)
})
