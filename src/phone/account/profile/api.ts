import { BaseUrl } from '@/phone/core/baseUrl'
import { uploadFile } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import type { Profile } from './model'

/** Replaces every field, so it needs the whole profile. */
export async function modifyUserInfo(profile: Profile): Promise<void> {
  const { nickName, gender, birthday, userProvince, userCity, userDistrict } = profile
  await requestQuietly('POST', BaseUrl.modifyUserInfo, {
    nickName,
    gender,
    birthday,
    userProvince,
    userCity,
    userDistrict,
  })
}

/** Resolves with the back-end's confirmation. */
export async function saveUserImage(filePath: string): Promise<string> {
  return (await uploadFile({ url: BaseUrl.savaUserImage, filePath, name: 'userImgFile' })).message
}
