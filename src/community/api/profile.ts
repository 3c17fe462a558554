import { asFlag, asRecords, asText } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { record, text } from '@/kit/fields'
import { dataOf, http, infoOf, Refused, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { announce, announced } from './changes'

// A member's profile.

/** Whoever shows the profile then loads it anew: also after a lost answer, since it may be saved all the same. */
const changingProfile = (request: Promise<string>): Promise<string> =>
  announced(request, 'initUserInfo').catch((reason: unknown) => {
    if (isUnanswered(reason)) announce('initUserInfo')
    throw reason
  })

/** `picture`: ids of the member's photos, with commas. */
export const editUserCardInfo = ({ signature, picture }: { signature: string; picture: string }) =>
  changingProfile(
    http.change('/agapi/user/editUserCardInfo', { signature, picture }, 'harmless').then(infoOf),
  )

/** The back-end may send this refusal as a success. */
const NAME_TAKEN = '用户昵称已存在'

/** `sex`: 0 not stated, 1 male, 2 female. */
export const perfectUserInfo = (nickname: string, sex: number) =>
  changingProfile(
    http.change('/agapi/user/perfectUserInfo', { nickname, sex }, 'harmless').then((reply) => {
      const info = infoOf(reply)
      if (info === siteWord(NAME_TAKEN)) throw new Refused(reply)
      return info
    }),
  )

/** Takes the picture as a data URL. */
export const uploadAvatar = (base64: string) =>
  changingProfile(http.change('/agapi/user/uploadAvatar', { base64 }, 'harmless').then(infoOf))

/** Takes the background of the member's card as a data URL. */
export const uploadUserBackground = (base64: string) =>
  changingProfile(http.change('/agapi/user/uploadUserBackground', { base64 }, 'harmless').then(infoOf))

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

/** `alreadyNum` is the number of rows already loaded. */
export const companySearch = ({ keyword, alreadyNum }: { keyword: string; alreadyNum: number }) =>
  http.post('/agapi/user/companySearch', { keyword, alreadyNum }).then(
    dataOf(({ list, more, error }) => ({
      list: asRecords(list).map(company),
      more: asFlag(more),
      /** The reason when the search can't return a list. */
      error: asText(error),
    })),
  )
