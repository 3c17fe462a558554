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
  /** Tells the back-end the new language, which it reads from the headers of this report. */
  setLange: () => void (sessionToken() && updateCurrentUserLoginExInfo()),
}

/** With `prompt`, someone who isn't logged in is led to the login page. */
function isLogin(prompt = false): boolean {
  const isIn = sessionToken() !== ''
  if (!isIn && prompt) void open(LOGIN_PAGE)
  return isIn
}

/**
 * Ends the session at once, without waiting for the back-end. Private texts that weren't sent go, too, unless the rider
 * only has to log in again.
 */
function logout({ isByChoice = true } = {}): void {
  reportLogout().catch(() => {})
  endSession({ isByChoice })
}
