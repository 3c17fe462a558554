/*
 * Checks when `settle` believes a failed change and when it looks up the truth instead. `outcomes`
 * sends the same named change once per reply and lists what each try resolved or rejected with;
 * the last test changes the login during the request.
 */
import { expect, it, vi } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { showUser } from '@/kit/login'
import { settle } from '.'

const lost = { code: -1, message: '网络繁忙', isUnanswered: true }
const refused = { code: 400, message: '行程不存在' }

/** Sends each time what the next of `replies` says; the back-end says whether the change holds. */
async function outcomes(
  name: string,
  replies: unknown[],
  isDone: () => Promise<boolean>,
  byAnyone?: boolean,
): Promise<unknown[]> {
  const told: unknown[] = []
  // One after another, because a lost answer is remembered under the name and decides how the next
  // refusal is taken.
  for (const reply of replies) {
    const send = () => (reply === 'ok' ? Promise.resolve('ok') : Promise.reject(reply))
    told.push(await settle({ name, send, isDone, byAnyone }).catch((reason: unknown) => reason))
  }
  return told
}

it.each([
  ['an answer is lost, but the change holds', [lost], async () => true, [undefined]],
  ['an answer is lost, and nothing was changed', [lost, 'ok'], async () => false, [lost, 'ok']],
  ['it is refused', [refused], async () => true, [refused]],
  ['somebody else has done it after an answer', ['ok', refused], async () => true, ['ok', refused]],
  [
    'the look-up fails at first, and then the change proves done',
    [lost, refused],
    vi.fn().mockRejectedValueOnce(lost).mockResolvedValue(true),
    [lost, undefined],
  ],
])('tells what is true when %s', async (name, replies, isDone, told) => {
  // The case's title doubles as the change's name, so no case inherits another's doubt.
  expect(await outcomes(name, replies, isDone)).toEqual(told)
})

it('takes a refused deletion as done only if what was to be deleted is gone', async () => {
  expect(await outcomes('delete it', [refused], async () => true, true)).toEqual([undefined])
  expect(await outcomes('delete it', [refused], async () => false, true)).toEqual([refused])
})

it.each([
  ['in this document', () => showUser('next'), lost],
  ['in another one', () => {}, new Cancelled()],
])('takes nothing as deleted because another user, logged in %s, lacks it', async (name, logIn, reason) => {
  // `settle` notes the login before it calls `send`, so this login counts as a change. `isDone`
  // would say true, hence a rejection proves that it wasn't believed.
  const send = async () => {
    logIn()
    throw reason
  }
  const deletion = settle({ name, send, isDone: async () => true, byAnyone: true })
  await expect(deletion).rejects.toBe(reason)
})
