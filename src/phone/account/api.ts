import { asNumber, type DataRecord } from '@/kit/data'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, dataOf, rowsOf } from '@/phone/core/http'

/** What a verification code is for; the first word says how it travels. */
export type CodeTemplate =
  | 'SMS_REGANDLOGIN'
  | 'SMS_RESET_PASS'
  | 'SMS_UPDATE_PHONE'
  | 'SMS_USER_SIGN_OUT'
  | 'EMAIL_REGANDLOGIN'
  | 'EMAIL_UPDATE'
  | 'EMAIL_USER_SIGN_OUT'

/** Sends one code to a phone number or e-mail address; false when the back-end took the question but sent none. */
export async function sendCode(template: CodeTemplate, address: string): Promise<boolean> {
  const ticket = await ask('POST_FORM', BaseUrl.acquireVerifyCode, { type: template })
  if (ticket.code !== 200 || !ticket.data) return false

  const order = { templateId: template, verifyCode: ticket.data }
  const { code } = template.startsWith('EMAIL')
    ? await ask('POST', BaseUrl.getEmailCode, { ...order, email: address })
    : await ask('POST', BaseUrl.getSmsCode, { ...order, phone: address })
  return code === 200
}

export const getUserInfo = (): Promise<ApiEnvelope> => ask('GET', BaseUrl.getUserInfo)

/** What the rider has in the community. */
export type CommunityCounters = ReturnType<typeof readCounters>
const readCounters = (data: DataRecord) => ({
  publishCount: asNumber(data.publishCount),
  follows: asNumber(data.follows),
  fans: asNumber(data.fans),
  collect: asNumber(data.collect),
  totalPointScore: asNumber(data.totalPointScore),
})

export const getCurrentUserInfoWithAgr = (): Promise<CommunityCounters> =>
  ask('GET', BaseUrl.getCurrentUserInfoWithAgr).then(dataOf(readCounters))

export const getCars = (bindUserId: string): Promise<DataRecord[]> =>
  ask('POST', BaseUrl.getCarList, { pageNum: 1, pageSize: 100, bindUserId }).then(rowsOf((car) => car))

export const getRealTimeData = (vins: string[]): Promise<DataRecord[]> =>
  ask('POST_FORM', BaseUrl.getRealTimeDataByVins, { vins: vins.join() }).then(rowsOf((car) => car))
