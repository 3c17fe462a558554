/*
 * Checks when a document starts anew because the stored user differs from the one it shows, and
 * that changes are refused from then on.
 */
import { beforeEach, expect, it, vi } from 'vitest'

vi.mock('./pages/browser')

// The login module keeps its user and pending restart in module variables, so each case needs a
// newly imported copy.
beforeEach(() => vi.resetModules())

it.each<[string, string | undefined, string, boolean]>([
  ['another login', '7', '8', true],
  ['a logout', '7', '', true],
  ["a guest's login", '', '8', true],
  ['the same user with a new token', '7', '7', false],
  ['a login before the app knows whom it shows', undefined, '8', false],
])('follows what another document does: %s', async (_, shown, stored, isRestarting) => {
  const { requireSameUser, shareLogin, showUser } = await import('./login')
  const restart = vi.fn()
  if (shown !== undefined) showUser(shown)
  shareLogin({ storedUser: () => stored, restart })

  // A browser sends this event only to the other documents, so the test dispatches it by hand.
  dispatchEvent(new StorageEvent('storage'))
  expect(restart).toHaveBeenCalledTimes(isRestarting ? 1 : 0)
  if (isRestarting) expect(requireSameUser).toThrow()
  else requireSameUser()
})

it('gives another user a document of their own once, and refuses what waits until then', async () => {
  const { requireSameUser, restartFor, shareLogin, showUser } = await import('./login')
  const { restart } = await import('./pages/browser')
  const follow = vi.fn()
  showUser('')
  shareLogin({ storedUser: () => '8', restart: follow })

  // This already notes '8' as the next user, so the check below throws without calling follow.
  restartFor('8', '/pages/index/index')
  expect(requireSameUser).toThrow()
  expect([restart, follow].map((run) => vi.mocked(run).mock.calls)).toEqual([[['/pages/index/index']], []])
})
