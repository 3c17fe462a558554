/*
 * Drives a scheduler with the default limit of two by hand: tasks stay pending until the test
 * settles them through `ends`, which makes each start observable.
 */
import { expect, it } from 'vitest'
import { AsyncScheduler } from './scheduler'

it('runs two tasks at once, in order, past failures', async () => {
  const scheduler = new AsyncScheduler()
  const started: string[] = []
  const ends = new Map<string, { resolve: (value: string) => void; reject: (reason: Error) => void }>()
  const add = (name: string) =>
    scheduler.add(() => {
      started.push(name)
      return new Promise<string>((resolve, reject) => ends.set(name, { resolve, reject }))
    })
  const [first, second, third, dropped] = ['first', 'second', 'third', 'dropped'].map(add)
  expect(started).toEqual(['first', 'second'])

  // Freeing one slot lets 'third' start. `start` pumps right after rejecting, so this has happened
  // before the awaiting test resumes.
  ends.get('second')?.reject(new Error('no road'))
  await expect(second).rejects.toThrow('no road')
  expect(started).toEqual(['first', 'second', 'third'])

  // 'first' and 'third' hold both slots, so only 'dropped' is still waiting.
  scheduler.clear()
  await expect(dropped).rejects.toMatchObject({ name: 'Cancelled' })
  ends.get('third')?.resolve('here')
  ends.get('first')?.resolve('there')
  expect(await Promise.all([first, third])).toEqual(['there', 'here'])

  const broken = scheduler.add(() => {
    throw new Error('at once')
  })
  await expect(broken).rejects.toThrow('at once')
  expect(await scheduler.add(() => 'next')).toBe('next')
})
