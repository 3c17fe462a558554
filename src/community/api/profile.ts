import { asFlag, asRecords, asText } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'

// What members tell about themselves.

/** `picture`: ids of the member's photos, with commas. */
export const editUserCardInfo = ({ signature, picture }: { signature: string; picture: string }) =>
  http.post('/agapi/user/editUserCardInfo', { signature, picture }).then(infoOf)

/** `sex`: 0 unsaid, 1 man, 2 woman. */
export const perfectUserInfo = (nickname: string, sex: number) =>
  http.post('/agapi/user/perfectUserInfo', { nickname, sex }).then(infoOf)

/** Takes the picture as a data address. */
export const uploadAvatar = (base64: string) => http.post('/agapi/user/uploadAvatar', { base64 }).then(infoOf)

/** The same for the picture behind the member's card. */
export const uploadUserBackground = (base64: string) =>
  http.post('/agapi/user/uploadUserBackground', { base64 }).then(infoOf)

const school = record({
  name: text,
  /** The member typed it: the directory doesn't have it. */
  schoolUser: asFlag,
})
export type SchoolChoice = ReturnType<typeof school>

const company = record({
  name: text,
  /** "" when the member typed it. */
  credit_no: text,
})
export type UnitChoice = ReturnType<typeof company>

/** Where a member has studied and works. */
export const getUserOtherInfo = (uid: Id) =>
  http.post('/agapi/user/getUserOtherInfo', { uid }).then(dataOf(record({ school, company })))

export const schoolSearch = ({ keyword }: { keyword: string }) =>
  http.post('/agapi/user/schoolSearch', { keyword }).then(rowsOf(school))

/** `alreadyNum`: the rows that are there already. */
export const companySearch = ({ keyword, alreadyNum }: { keyword: string; alreadyNum: number }) =>
  http.post('/agapi/user/companySearch', { keyword, alreadyNum }).then(
    dataOf(({ list, more, error }) => ({
      list: asRecords(list).map(company),
      more: asFlag(more),
      /** Why nothing can be listed. */
      error: asText(error),
    })),
  )
