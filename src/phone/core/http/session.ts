import { bus } from '@/kit/bus'
import { asRecord, asText, type DataRecord, isRecord } from '@/kit/data'
import { protectedStorage } from '@/kit/storage'
import { relaunch } from '../routes'
import { userTokenStr } from './environment'

declare module '@/kit/bus' {
  interface BusEvents {
    USER_LOGIN_OUT: [user: ReturnType<typeof savedUser>]
  }
}

/** The rider who is logged in: what the back-end's login answered, and the token under `userTokenStr`. */
export interface AppUser extends DataRecord {
  userId: string
  nickName: string
  telephone: string
  email: string
  /** The back-end's address of the avatar, and the picture that the phone keeps of it. */
  userImg: string
  userImgLocal?: string
  /** A picture just uploaded stands in until the back-end names its new address. */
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

/** Keeps the user, or forgets them when none is given. */
export function saveUser(user?: DataRecord): void {
  if (user) protectedStorage.set(USER, keepAvatar(readUser(user)))
  else protectedStorage.remove(USER)
}

/** A new address makes the kept avatar an old one, unless it belongs to the picture just uploaded. */
function keepAvatar(user: AppUser): AppUser {
  const before = savedUser()
  if (!before || before.userId !== user.userId || before.userImg === user.userImg) return user
  return before.__avatarPendingLocal
    ? { ...user, __avatarPendingLocal: undefined }
    : { ...user, userImgLocal: undefined }
}

/** Ends the login on this phone; listeners learn whose it was. */
export function endSession(): void {
  const user = savedUser()
  saveUser()
  bus.emit('USER_LOGIN_OUT', user)
  void relaunch(LOGIN_PAGE)
}
