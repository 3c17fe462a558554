/*
 * Turns loosely typed user records and region picks into the profile that useProfile loads, shows
 * and lays changes over. savedProfile gives a first profile from the saved user, readProfile reads
 * a loaded one, and regionChange yields a partial to merge.
 */
import type { DataRecord } from '@/kit/data'
import { record, text } from '@/kit/fields'
import type { TreeNode } from '@/kit/views/tree'

export const GENDERS = [
  { code: 'M', name: 'app.male' },
  { code: 'F', name: 'app.female' },
]

export type Profile = ReturnType<typeof readProfile>
export const readProfile = record({
  nickName: text,
  gender: text,
  /** "YYYY-MM-DD". */
  birthday: text,
  userProvince: text,
  userProvinceName: text,
  userCity: text,
  userCityName: text,
  userDistrict: text,
  userDistrictName: text,
})

/** A user who was saved at login may have only a name: the rest is unknown, not empty. */
export function savedProfile(user: DataRecord = {}): Profile | undefined {
  // Presence is tested, not content, so a gender stored as an empty string still counts as known.
  return ['gender', 'birthday', 'userProvince'].every((field) => field in user)
    ? readProfile(user)
    : undefined
}

export function regionText({ userProvinceName, userCityName, userDistrictName }: Profile): string {
  const names = [userProvinceName, userCityName, userDistrictName]
  return names.some(Boolean) ? names.join('-') : ''
}

/** Undefined when nothing was picked. */
export function regionChange([province, city, district]: TreeNode[]): Partial<Profile> | undefined {
  // City and district become "" when not picked, so that merging the change clears the old ones
  // instead of leaving them under a new province.
  return (
    province && {
      userProvince: province.value,
      userProvinceName: province.text,
      userCity: city?.value ?? '',
      userCityName: city?.text ?? '',
      userDistrict: district?.value ?? '',
      userDistrictName: district?.text ?? '',
    }
  )
}
