import { Emitter } from './emitter'
import { Cancelled } from './failure'
import { restart } from './pages/browser'
import { endWithOwner } from './pages/current'
import { onAppShow } from './system'
import { host } from './webview'

interface SharedLogin {
  /** The id of the user in storage, or "". */
  storedUser: () => string
  /** Starts the document anew. It must leave the stored login alone, which is somebody else's by now. */
  restart: () => void
}

/** Whom this document shows: "" for a guest, undefined while the app is finding out. */
let shownUser: string | undefined
/** Counts the logins and logouts of this document. */
let changes = 0
let shared: SharedLogin | undefined
/** For whom a restart is under way. */
let nextUser: string | undefined
const logins = new Emitter<{ login: [] }>()

/** Call whenever this document itself has logged somebody in or out. */
export function showUser(id: string): void {
  if (id === shownUser) return
  changes++
  shownUser = id
  if (id) logins.emit('login')
}

/** Runs whenever somebody has logged in here, until the calling page, component or store ends. */
export function onLogin(listener: () => void): void {
  endWithOwner(logins.on('login', listener))
}

/** For work that waits, and ends with the login in which it began: the returned function tells whether that still lasts. */
export function trackLogin(): () => boolean {
  const before = changes
  return () => changes === before
}

/**
 * Gives another user, whose login is already stored, a document of their own. Until it has loaded, this one refuses every
 * change: what waits in it was begun by who was here before.
 */
export function restartFor(id: string, address: string): void {
  nextUser = id
  restart(address)
}

/** All open documents share one login. When another one changes it, this one starts anew. */
export function shareLogin(login: SharedLogin): void {
  shared = login
  onAppShow(isLoginCurrent)
  // Inside the phone app, a restart logs the phone's rider in. Two phones with a rider each would take turns for ever.
  if (!host.isPhone()) addEventListener('storage', isLoginCurrent)
}

/** Whether this document still shows who is logged in. If not, it starts anew, and must log nobody out. */
export function isLoginCurrent(): boolean {
  const storedUser = shared?.storedUser()
  if (!shared || shownUser === undefined || shownUser === storedUser) return true
  // On a slow network, polling would otherwise begin it anew again and again.
  if (storedUser !== nextUser) shared.restart()
  nextUser = storedUser
  return false
}

/** Call before a change is sent: it must not be stored as another user's. */
export function requireSameUser(): void {
  if (!isLoginCurrent()) throw new Cancelled()
}
