import { asText } from '@/kit/data'
import { record, type RecordOf, text } from '@/kit/fields'
import { dataOf, http, infoOf } from '@/community/core/http'

// What the start needs of a member's account. `security` changes it.

const bindFields = {
  phone: text,
  email: text,
  wechat: text,
  /** Encrypted by the back-end; sent back unchanged. */
  phone_enc: text,
  email_enc: text,
}
export type AccountBindInfo = RecordOf<typeof bindFields>

export const getBindAccount = () =>
  http.post('/agapi/user/getBindAccount', {}).then(dataOf(record(bindFields)))

/** The code that a member's shared links carry. */
export const inviteCode = () => http.get('/agapi/user/inviteCode').then(dataOf(({ code }) => asText(code)))

export const weiXinInvite = ({ type, invite_code }: { type: number; invite_code: string }) =>
  http.change('/agapi/user/weiXinInvite', { type, invite_code }, 'once').then(infoOf)
