/*
 * Checks the order of tasks that share a key, and what the end of a login does to those still
 * waiting. The queues outlive a test, so each test has keys of its own.
 */
import { expect, it, vi } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { showUser } from '@/kit/login'
import { inTurn } from '.'

it('begins a task once the one before has ended, though that failed, and waits for no other key', async () => {
  const begun: string[] = []
  let refuse = (_: string) => {}
  const first = inTurn('board:7', () => new Promise((_, reject) => (refuse = reject)))
  const second = inTurn('board:7', async () => begun.push('second'))
  // Waiting for the other key also lets the first task begin, which sets `refuse`.
  await inTurn('board:8', async () => begun.push('other'))
  expect(begun).toEqual(['other'])

  refuse('busy')
  await expect(first).rejects.toBe('busy')
  await second
  expect(begun).toEqual(['other', 'second'])
})

it('cancels what still waits when the login ends', async () => {
  const task = vi.fn(async () => 'joined')
  const turns = [inTurn('board:9', task), inTurn('board:9', task)]
  // Even the first task starts a moment after its call, so neither has begun here.
  showUser('8')
  expect(await Promise.allSettled(turns)).toMatchObject(turns.map(() => ({ reason: new Cancelled() })))
  expect(task).not.toHaveBeenCalled()
  expect(await inTurn('board:9', task)).toBe('joined')
})
