/*
 * Carries photos, a school and a work unit from the pages where they are chosen to the profile
 * editor. The pickers write through the setters before they go back, so the choice is already
 * there when the editor shows again. The values are member state, with empty defaults.
 */
import { defineStore } from 'pinia'
import type { SchoolChoice, UnitChoice } from '@/community/api/profile'
import type { UserCard } from '@/community/api/records/member'
import { memberRef, setter } from '@/community/store'

export type UserPicture = UserCard['my_picture'][number]

/** What the card and the pickers hand to the profile editor. */
export const useProfileEditor = defineStore('profileEditor', () => {
  const userImage = memberRef<UserPicture[]>(() => [])
  const schoolAdd = memberRef<SchoolChoice | undefined>(() => undefined)
  const unitAdd = memberRef<UnitChoice | undefined>(() => undefined)

  return {
    userImage,
    schoolAdd,
    unitAdd,
    setUserImage: setter(userImage),
    updateSchool: setter(schoolAdd),
    updateUnit: setter(unitAdd),
  }
})
