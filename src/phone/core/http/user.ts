import { reportLogout, updateCurrentUserLoginExInfo } from '../api'
import { open } from '../routes'
import { clearAvatarCache, ensureAvatarPath, setPendingAvatarLocal } from './avatar'
import { endSession, LOGIN_PAGE, savedUser, saveUser, sessionToken } from './session'

/** The session of the rider who is logged in. */
export const UserUtil = {
  get: savedUser,
  save: saveUser,
  isLogin,
  logout,
  ensureAvatarPath,
  setPendingAvatarLocal,
  clearAvatarCache,
  /** The back-end learns the language from the headers of the next record it gets. */
  setLange: () => void (sessionToken() && updateCurrentUserLoginExInfo()),
}

/** With `prompt`, someone who isn't logged in is led to the login page. */
function isLogin(prompt = false): boolean {
  const isIn = sessionToken() !== ''
  if (!isIn && prompt) void open(LOGIN_PAGE)
  return isIn
}

/** The phone forgets the session at once, whatever the back-end answers. */
function logout(): void {
  reportLogout().catch(() => {})
  endSession()
}
