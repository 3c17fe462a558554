/*
 * Stores the rider's profile and avatar through settle, so that a request whose answer was lost
 * can be checked against the user the back-end now returns. The profile counts as stored when all
 * the sent fields match, the avatar when there is one and it is no longer the one saved before the
 * upload.
 */
import { asText } from '@/kit/data'
import { settle } from '@/kit/state'
import { BaseUrl } from '@/phone/core/baseUrl'
import { uploadFile, UserUtil } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getUserInfo } from '../api'
import type { Profile } from './model'

/** Replaces every field, so it needs the whole profile. */
export async function modifyUserInfo(profile: Profile): Promise<void> {
  const { nickName, gender, birthday, userProvince, userCity, userDistrict } = profile
  const fields = { nickName, gender, birthday, userProvince, userCity, userDistrict }
  await settle({
    name: 'profile',
    send: () => requestQuietly('POST', BaseUrl.modifyUserInfo, fields),
    async isDone() {
      const stored = await getUserInfo()
      return Object.entries(fields).every(([field, value]) => asText(stored[field]) === value)
    },
  })
}

/** Resolves with the back-end's confirmation, or "" if that was lost and the picture is stored. */
export async function saveUserImage(filePath: string): Promise<string> {
  // Read before the upload, since isDone needs the old avatar to compare with: finding "old.png"
  // again proves nothing, "new.png" does.
  const before = UserUtil.get()?.userImg
  const reply = await settle({
    name: `avatar:${filePath}`,
    send: () => uploadFile({ url: BaseUrl.savaUserImage, filePath, name: 'userImgFile' }),
    async isDone() {
      const { userImg } = await getUserInfo()
      return Boolean(userImg) && userImg !== before
    },
  })
  return reply?.message ?? ''
}
