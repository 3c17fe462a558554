import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { postbox } from '../world/postbox'
import { type Rider, riders } from '../world/riders'
import { part } from '../world/world'

const WRONG_CODE = '验证码错误或已过期'

/** A rider as the app receives it, without the password. */
export function userRecord({ password: _, userImg, ...user }: Rider, origin: string) {
  return { ...user, userImg: userImg && new URL(userImg, origin).href }
}

export function logIn({ world, origin }: Pick<Call, 'world' | 'origin'>, rider: Rider) {
  return { user: userRecord(rider, origin), token: riders(world).openSession(rider) }
}

/** Creates the account if the phone number or email address has none yet. */
function logInByCode(call: Call, account: { telephone: string } | { email: string }) {
  const [to = ''] = Object.values(account)
  if (!postbox(call.world).isRight(to, asText(call.data.code))) return refuse(500, WRONG_CODE)
  return logIn(call, riders(call.world).byAccount(to) ?? riders(call.world).join(account))
}

/** Riders by their WeChat or Apple id. */
const socialAccounts = part(() => new Map<string, Rider>())

function logInBySocial(call: Call, openId: string, more = {}) {
  const rider = socialAccounts(call.world).get(openId)
  return rider ? logIn(call, rider) : refuse(3001, '请绑定手机号', { openId, ...more })
}

function joinBySocial(call: Call) {
  const { phone, captchaCode, openId } = call.data
  if (!postbox(call.world).isRight(asText(phone), asText(captchaCode))) return refuse(500, WRONG_CODE)
  const known = riders(call.world).byAccount(asText(phone))
  const rider = known ?? riders(call.world).join({ telephone: asText(phone) })
  socialAccounts(call.world).set(asText(openId), rider)
  return logIn(call, rider)
}

function sendCode(call: Call, to: string) {
  const { templateId, verifyCode } = call.data
  const sent = postbox(call.world).send(to, asText(templateId), asText(verifyCode))
  if (!sent) refuse(500, '验证码发送失败，请重试')
}

const nothing = () => undefined

export default answers({
  'POST /openApi/user/pwd/login': open((call) => {
    const rider = riders(call.world).byAccount(asText(call.data.username))
    if (!rider?.password || rider.password !== call.data.password) return refuse(500, '账号或密码错误')
    return logIn(call, rider)
  }),
  'POST /openApi/user/register/login/phone': open((call) =>
    logInByCode(call, { telephone: asText(call.data.phone) }),
  ),
  'POST /openApi/user/register/login/email': open((call) =>
    logInByCode(call, { email: asText(call.data.email) }),
  ),
  // A WeChat or Apple account is unknown until a phone number has been bound to it.
  'POST /openApi/user/wx/login': open((call) =>
    logInBySocial(call, `wx-${asText(call.data.code)}`, { socialName: '微信用户' }),
  ),
  'POST /openApi/user/wx/register/login': open(joinBySocial),
  'POST /openApi/user/appleId/login': open((call) => logInBySocial(call, asText(call.data.openId))),
  'POST /openApi/user/appleId/register/login': open(joinBySocial),
  'POST /openApi/logout': ({ world, headers }) => riders(world).endSession(asText(headers['x-auth-token'])),

  'POST /openApi/verify/acquireVerifyCode': open(({ data, world }) =>
    postbox(world).ticket(asText(data.type)),
  ),
  'POST /openApi/send/sms/code': open((call) => sendCode(call, asText(call.data.phone))),
  'POST /openApi/send/email/code': open((call) => sendCode(call, asText(call.data.email))),

  'POST /openApi/user/updateCurrentUserLoginExInfo': nothing,
  'POST /openApi/user/updateLoginLnglat': nothing,
  'POST /openApi/saveAppClient': open(nothing),
  'POST /openApi/appOpt/blueLog': open(nothing),
})

export const situations: Situations = {
  'login lapsed': (world) => riders(world).endAll(),
  'codes expired': (world) => postbox(world).sent.forEach((entry) => (entry.sentAt = 0)),
}

export const examples: Examples = {
  'pages/login/enterLogin': [
    { name: 'by code', guest: true },
    { name: 'by password', guest: true, taps: ['app.passwordLogin'] },
  ],
  'pages/home/userPage/userPage': [{}, { name: 'as a guest', guest: true }],
}
