import { files } from '@/kit/files'
import { getCachedFile } from '../cachedFile'
import { cacheUtil } from './cache'
import { type AppUser, savedUser, saveUser } from './session'

const savedUserWith = (userId: string): AppUser | undefined => {
  const user = savedUser()
  return user?.userId === userId ? user : undefined
}

/** The path of the cached avatar, downloaded if necessary; undefined if there is none or the download fails. */
export async function ensureAvatarPath(userId: string): Promise<string | undefined> {
  const user = savedUserWith(userId)
  if (!user?.userImg || user.userImgLocal) return user?.userImgLocal
  const path = await getCachedFile(user.userImg, user.userImg)
  const now = savedUserWith(userId)
  if (path && now?.userImg === user.userImg && !now.userImgLocal) saveUser({ ...now, userImgLocal: path })
  return path ?? undefined
}

/** Shows a newly uploaded avatar from its local file until the back-end returns its address. */
export async function setPendingAvatarLocal(picture: string, userId: string): Promise<string> {
  const path = await files.keep(picture)
  const user = savedUserWith(userId)
  if (user) saveUser({ ...user, userImgLocal: path, __avatarPendingLocal: true })
  return path
}

export function clearAvatarCache(userId: string): void {
  const user = savedUserWith(userId)
  if (!user) return
  cacheUtil.del(user.userImg)
  saveUser({ ...user, userImgLocal: undefined, __avatarPendingLocal: undefined })
}
