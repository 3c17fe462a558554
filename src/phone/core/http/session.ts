import { bus } from '@/kit/bus'
import { asRecord, asText, type DataRecord, isRecord } from '@/kit/data'
import { isLoginCurrent, shareLogin, showUser } from '@/kit/login'
import { closeDialogs, restart } from '@/kit/pages'
import { protectedStorage } from '@/kit/storage/protected'
import { relaunch, VEHICLE_TAB } from '../routes'
import { userTokenStr } from './environment'

declare module '@/kit/bus' {
  interface BusEvents {
    /** The user who left, and whether by choice: an expired session isn't. */
    USER_LOGIN_OUT: [user: ReturnType<typeof savedUser>, isByChoice?: boolean]
  }
}

/** The logged-in rider: the user from the login response, with the token under `userTokenStr`. */
export interface AppUser extends DataRecord {
  userId: string
  nickName: string
  telephone: string
  email: string
  /** The avatar's address, and the path of its cached copy. */
  userImg: string
  userImgLocal?: string
  /** `userImgLocal` is a newly uploaded avatar whose address isn't known yet. */
  __avatarPendingLocal?: boolean
}

const USER = 'user'
export const LOGIN_PAGE = '/pages/login/enterLogin'

function readUser(record: DataRecord): AppUser {
  return {
    ...record,
    userId: asText(record.userId),
    nickName: asText(record.nickName),
    telephone: asText(record.telephone),
    email: asText(record.email),
    userImg: asText(record.userImg),
    userImgLocal: asText(record.userImgLocal) || undefined,
    __avatarPendingLocal: record.__avatarPendingLocal === true || undefined,
  }
}

export function savedUser(): AppUser | undefined {
  const record = protectedStorage.get(USER)
  return isRecord(record) ? readUser(record) : undefined
}

/** The saved login token, or "". */
export function sessionToken(): string {
  return asText(asRecord(protectedStorage.get(USER))[userTokenStr])
}

/** Saves the user; without an argument, removes the saved one. */
export function saveUser(user?: DataRecord): void {
  if (user) protectedStorage.set(USER, keepAvatar(readUser(user)))
  else protectedStorage.remove(USER)
}

/** A changed avatar address makes the cached copy stale, unless that copy is the avatar just uploaded. */
function keepAvatar(user: AppUser): AppUser {
  const before = savedUser()
  if (!before || before.userId !== user.userId || before.userImg === user.userImg) return user
  return before.__avatarPendingLocal
    ? { ...user, __avatarPendingLocal: undefined }
    : { ...user, userImgLocal: undefined }
}

const savedUserId = (): string => savedUser()?.userId ?? ''

/** Keeps this document in step with the logins and logouts in others. Call once the protected storage is open. */
export function followSession(): void {
  showUser(savedUserId())
  shareLogin({
    storedUser: savedUserId,
    restart: () => restart(savedUserId() ? VEHICLE_TAB : LOGIN_PAGE),
  })
}

/** Logs in on this phone. */
export function startSession(user: DataRecord): void {
  saveUser(user)
  showUser(savedUserId())
}

/** Logs out on this phone. */
export function endSession({ isByChoice = false } = {}): void {
  if (!isLoginCurrent()) return
  const user = savedUser()
  saveUser()
  showUser('')
  bus.emit('USER_LOGIN_OUT', user, isByChoice)
  // What the rider was being asked would cover the login, and goes nowhere without one.
  void relaunch(LOGIN_PAGE).then(closeDialogs)
}
