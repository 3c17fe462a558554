import { defineStore } from 'pinia'
import { asRecords, asText } from '@/kit/data'
import { memberRef, setter } from '@/community/store'

export interface UserPicture {
  id: string
  path: string
}

export interface ProfileChoice {
  list: unknown
}

/** What the pages for pictures, school and work unit hand back to the profile editor. */
export const useProfileEditor = defineStore('profileEditor', () => {
  const userImage = memberRef<UserPicture[]>(() => [])
  const schoolAdd = memberRef<ProfileChoice>(() => ({ list: '' }))
  const unitAdd = memberRef<ProfileChoice>(() => ({ list: '' }))

  /** Takes the pictures as the back-end sends them. */
  function getUserImage(my_picture: unknown): void {
    userImage.value = asRecords(my_picture).map(({ id, path }) => ({ id: asText(id), path: asText(path) }))
  }

  return {
    userImage,
    schoolAdd,
    unitAdd,
    getUserImage,
    setUserImage: setter(userImage),
    updateSchool: setter(schoolAdd),
    updateUnit: setter(unitAdd),
  }
})
