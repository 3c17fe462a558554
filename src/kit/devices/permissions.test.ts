/*
 * Checks when the simulated phone prompts for a permission and what it remembers of the answer.
 * The tests start a request without awaiting it, click a button in the real dialog and then look
 * at the outcome. Awaiting the request first would hang, since it waits for that click.
 */
import { beforeEach, expect, it, vi } from 'vitest'
// Fetched on first use otherwise, which takes longer than a test should.
import '@/kit/feedback/dialogs'
import './screens/PermissionQuestion.vue'
import { explainPermission, permissionCheck, permissions } from '.'
import { guard } from './permissions'
import { resetPhone, simulation } from './simulation'

const WHY = 'So that you can find your vehicle'

const question = () => document.querySelector('dialog')
const button = (text: string) =>
  [...document.querySelectorAll('button')].find((one) => one.textContent === text)

/**
 * Returns the dialog's text, read before the click because the dialog is gone afterwards. Waiting
 * for it to go keeps the next call from finding the old question.
 */
async function answerWith(text: string): Promise<string> {
  const shown = await vi.waitUntil(() => button(text) && question()?.textContent)
  button(text)?.click()
  await vi.waitUntil(() => !question())
  return shown
}

/**
 * Turns a refusal into its code, so both outcomes can be compared as values; a refused permission
 * gives 1.
 */
const locate = () =>
  guard('getLocation', ['location']).then(
    () => 'goes on',
    ({ code }) => code,
  )

beforeEach(() => {
  resetPhone()
  // The type equals the operation's name because `guard` falls back to that when it gets no type.
  explainPermission('getLocation', { getLocation: { text: () => WHY, once: true } })
})

it('explains once, asks once, and asks again only after the refusal is forgotten', async () => {
  const first = locate()
  expect(await answerWith('不允许')).toContain(WHY)
  expect(await first).toBe(1)
  expect(permissions.isUserDenied('location')).toBe(true)
  expect(permissions.isDeniedForGood('location')).toBe(false)

  // The state is now "denied", which is not open to a prompt, so the refusal comes without a
  // dialog.
  expect(await locate()).toBe(1)
  expect(question()).toBeNull()

  // Moves "denied" to "askAgain". The prompt returns, but without the explanation, which was
  // marked `once` and has been shown.
  permissions.removeUserAuthorized('location')
  const second = locate()
  expect(await answerWith('允许')).not.toContain(WHY)
  expect(await second).toBe('goes on')
})

it('takes a second refusal, and the first on iOS, for good', async () => {
  simulation.permissions.location = 'askAgain'
  const second = locate()
  await answerWith('不允许')
  await second
  expect(permissions.isDeniedForGood('location')).toBe(true)
  // Clears just "denied"; the permission is "blocked" by now and stays so, hence the 1 without an
  // answer being clicked.
  permissions.removeUserAuthorized('location')
  expect(await locate()).toBe(1)

  simulation.os = 'ios'
  const onIos = permissionCheck('camera')
  await answerWith('不允许')
  expect(await onIos).not.toEqual({ data: 1 })
  expect(permissions.isDeniedForGood('camera')).toBe(true)
})

it('puts one question for all who wait for the same permission', async () => {
  // The second request waits in the queue and then finds the permission granted. A second dialog
  // would get no click here, and the test would not finish.
  const both = Promise.all([locate(), permissionCheck('location')])
  await answerWith('允许')
  expect(await both).toEqual(['goes on', { data: 1 }])
})
