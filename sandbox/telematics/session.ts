/*
 * Lets a rider sign in, sign out and request verification codes, and keeps the reports that phones
 * send about themselves. Password, code and social logins all end in logIn, which opens a session
 * and returns the user record with its token. A social account without an owner is refused with
 * 3001, and the matching register request then binds it to a phone number. The code checks depend
 * on a code sent earlier through the postbox of the same world, where accounts and bindings live
 * too.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { postbox } from '../world/postbox'
import { type Rider, riders } from '../world/riders'
import { APPLE, socialAccounts, WECHAT, weChatId } from '../world/socialAccounts'
import { part } from '../world/world'

const WRONG_CODE = '验证码错误或已过期'

/** The app's codes, by a rider's `gender`. */
export const GENDERS = ['', 'M', 'F']

/** A rider as the app receives it, without the password. */
export function userRecord({ password: _, userImg, ...user }: Rider, origin: string) {
  // Gender 1 becomes 'M' and 2 becomes 'F'. A relative userImg is resolved against the origin and
  // an absolute one keeps its host. The userImg && test matters because new URL would turn empty
  // text into the bare origin.
  return { ...user, gender: GENDERS[user.gender], userImg: userImg && new URL(userImg, origin).href }
}

/**
 * Needs just world and origin from the call, so it can also be used without a full request.
 */
export function logIn({ world, origin }: Pick<Call, 'world' | 'origin'>, rider: Rider) {
  return { user: userRecord(rider, origin), token: riders(world).openSession(rider) }
}

/** Creates the account if the phone number or email address has none yet. */
function logInByCode(call: Call, account: { telephone: string } | { email: string }) {
  // The account has exactly one key, so its first value is the address, whichever kind it is. The
  // object itself is kept because join needs the key as well.
  const [to = ''] = Object.values(account)
  // Checked before the lookup, so a wrong code cannot create an account.
  if (!postbox(call.world).isRight(to, asText(call.data.code))) return refuse(500, WRONG_CODE)
  return logIn(call, riders(call.world).byAccount(to) ?? riders(call.world).join(account))
}

function logInBySocial(call: Call, socialType: string, openId: string, more = {}) {
  const rider = socialAccounts(call.world).owner(socialType, openId)
  // The refusal carries the openId back because joinBySocial expects it in the next request.
  return rider ? logIn(call, rider) : refuse(3001, '请绑定手机号', { openId, ...more })
}

function joinBySocial(call: Call, socialType: string) {
  const { phone, captchaCode, openId } = call.data
  // Nothing is joined or bound until the phone number has been proved by its code.
  if (!postbox(call.world).isRight(asText(phone), asText(captchaCode))) return refuse(500, WRONG_CODE)
  const known = riders(call.world).byAccount(asText(phone))
  const rider = known ?? riders(call.world).join({ telephone: asText(phone) })
  // Takes the openId as sent. For WeChat that is the value weChatId derived from the login code,
  // so it is not derived a second time.
  socialAccounts(call.world).bind(rider, socialType, asText(openId))
  return logIn(call, rider)
}

function sendCode(call: Call, to: string) {
  const { templateId, verifyCode } = call.data
  const sent = postbox(call.world).send(to, asText(templateId), asText(verifyCode))
  if (!sent) refuse(500, '验证码发送失败，请重试')
}

/** What phones have reported of themselves, for the back office: model, position, push id and key log. */
const phoneReports = part((): Pick<Call, 'path' | 'rider' | 'data' | 'now'>[] => [])

function keepReport({ world, path, rider, data, now }: Call): void {
  // Four endpoints share this list, and the stored path is what tells their entries apart.
  phoneReports(world).push({ path, rider, data, now })
}

export default answers({
  'POST /openApi/user/pwd/login': open((call) => {
    const rider = riders(call.world).byAccount(asText(call.data.username))
    // The first test also covers accounts without a password: there, a request that leaves the
    // password out would otherwise compare undefined with undefined and match.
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
    logInBySocial(call, WECHAT, weChatId(asText(call.data.code)), { socialName: '微信用户' }),
  ),
  'POST /openApi/user/wx/register/login': open((call) => joinBySocial(call, WECHAT)),
  'POST /openApi/user/appleId/login': open((call) => logInBySocial(call, APPLE, asText(call.data.openId))),
  'POST /openApi/user/appleId/register/login': open((call) => joinBySocial(call, APPLE)),
  'POST /openApi/logout': ({ world, headers }) => riders(world).endSession(asText(headers['x-auth-token'])),

  'POST /openApi/verify/acquireVerifyCode': open(({ data, world }) =>
    postbox(world).ticket(asText(data.type)),
  ),
  'POST /openApi/send/sms/code': open((call) => {
    const phone = asText(call.data.phone)
    // Accepts exactly eleven digits starting with 1, so a country prefix or spaces are refused
    // before anything is sent.
    return /^1\d{10}$/.test(phone) ? sendCode(call, phone) : refuse(500, '手机号格式不正确')
  }),
  'POST /openApi/send/email/code': open((call) => sendCode(call, asText(call.data.email))),

  'POST /openApi/user/updateCurrentUserLoginExInfo': keepReport,
  'POST /openApi/user/updateLoginLnglat': keepReport,
  'POST /openApi/saveAppClient': open(keepReport),
  'POST /openApi/appOpt/blueLog': open(keepReport),
})

/**
 * Codes are backdated to the epoch instead of being removed, so the entries stay in the postbox.
 */
export const situations: Situations = {
  'login lapsed': (world) => riders(world).endAll(),
  'codes expired': (world) => postbox(world).sent.forEach((entry) => (entry.sentAt = 0)),
}

/**
 * The 'after a reload' scene has neither query nor message, so the page has to manage without an
 * openId.
 */
export const examples: Examples = {
  'pages/login/enterLogin': [
    { name: 'by code', guest: true },
    { name: 'by password', guest: true, taps: ['app.passwordLogin'] },
  ],
  'pages/login/index': { guest: true },
  'pages/login/thirdPartyLogin': [
    {
      guest: true,
      query: { loginType: 'wxLogin' },
      messages: { transmitData: { openId: 'wx-1', socialName: '微信用户' } },
    },
    { name: 'after a reload', guest: true },
  ],
  'pages/home/userPage/userPage': [{}, { name: 'as a guest', guest: true }],
}
