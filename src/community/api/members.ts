import { asRecords, type DataRecord } from '@/kit/data'
import { flag, given, number, record, type RecordOf, text } from '@/kit/fields'
import { inTurn, settle } from '@/kit/state'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import type { Id, PageQuery, Switch } from './arguments'
import { announced } from './changes'
import { readFollowUser, readUserCard } from './records/member'
import { readCommunityUser } from './records/session'
import { getInitConfig } from './site'

// The signed-in member, and relations between members.

export const getUserInfo = () => http.post('/agapi/user/getUserInfo', {}).then(dataOf(readCommunityUser))

const powerFields = {
  send_thread: flag,
  send_weibo: flag,
  send_video: flag,
  sendQuestion: flag,
  sendAnswer: flag,
  questionnaire_power: record({ send: flag, result_edit: flag, anonymous: flag, submit_remind: flag }),
  create_circle: flag,
  delete_thread: flag,
  edit_thread: flag,
  edit_my_thread: flag,
  /** May attach files. */
  upload_file: flag,
  add_digest: flag,
  height_line: flag,
}
export type UserPower = RecordOf<typeof powerFields>
export const readUserPower = (data: DataRecord): UserPower => record(powerFields)(data)

/** What the signed-in member may do. */
export const getUserPower = () => http.post('/agapi/user/getUserPower', {}).then(dataOf(readUserPower))

/** How many columns and goods are in the member's cart. */
export const getCartNumbers = () =>
  http.post('/ebapi/user_api/get_cart_num', {}).then(dataOf(record({ cart_num: number, book_num: number })))

/** Rejects when the card may not be opened. */
export const getUserCardInfo = ({ uid, type }: { uid: Id; type?: string }) =>
  http.post('/agapi/user/userCard', { uid, type }).then(dataOf(readUserCard))

/** Follows a member or stops. The back-end only toggles; `isOn` is what that leads to. */
export const updateUserFollow = (uid: string, isOn: boolean) =>
  announced(http.change('/agapi/user/follow', { uid }, 'toggle').then(infoOf), 'followChanged', uid, isOn)

type PeopleQuery = PageQuery & { uid: Id }
const people = rowsOf(readFollowUser)

export const getMyFans = ({ uid, page, row }: PeopleQuery) =>
  http.post('/agapi/user/getMyFans', { uid, page, row }).then(people)

export const getMyFollowList = ({ uid, page, row }: PeopleQuery) =>
  http
    .post('/agapi/user/getMyFollowList', { uid, page, row })
    .then(dataOf(({ user }) => asRecords(user).map(readFollowUser)))

export const searchFollowUserList = ({ uid, page, row, nickname }: PeopleQuery & { nickname: string }) =>
  http.post('/agapi/user/searchFollowUserList', { uid, page, row, nickname }).then(people)

export const getRecommendedUserList = ({ uid, page, row }: PeopleQuery) =>
  http.post('/agapi/user/getRecommendedUserList', { uid, page, row }).then(people)

export const getBlackList = () => http.post('/agapi/user/getBlackList').then(people)

async function changeBlock(uid: string, isBlocked: boolean): Promise<void> {
  const isDone = async () => (await getBlackList()).some((member) => member.uid === uid) === isBlocked
  const send = () => http.change('/agapi/user/blackList', { uid }, 'toggle').then(infoOf)
  // The request toggles, and the page may not know yet what was changed elsewhere.
  if (!(await isDone())) await settle({ name: `block:${uid}`, send, isDone })
}

/** Blocks a member, or lifts the block. */
export const blackList = (uid: string, isBlocked: boolean) =>
  inTurn(`block:${uid}`, () => announced(changeBlock(uid, isBlocked), 'blockChanged', uid))

/** Returns the chat with a member, creating it if there is none. */
export const createChat = (uid: Id) =>
  http.change('/agapi/user/createChat', { uid }, 'harmless').then(dataOf(record({ to_uid_im: text })))

/**
 * Whether recommendations may use the member's reading history.
 * @public
 */
export const setUserRecommendOpen = (open: Switch) =>
  http.change('/agapi/user/setUserRecommendOpen', { open }, 'harmless').then(infoOf)

/** Whether messages pop up while the community is open. */
export const setUserPopup = (open: Switch) =>
  http.change('/agapi/user/setUserPopup', { open }, 'harmless').then(infoOf)
/** The site's configuration holds each member's own choice. */
export const getUserPopup = () => getInitConfig().then(({ user_popup }) => given(user_popup))
