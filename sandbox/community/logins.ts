/*
 * Answers the requests for signing up, logging in and managing passwords, and sets up the settings
 * and page examples that exercise them. Account names and passwords arrive encrypted, so a handler
 * decrypts its field first and works on the plain text. A code is sent through the postbox, then
 * compared, and a correct one is noted with its time in the world, where a later password change
 * looks it up. Handlers wrapped in `open` also serve callers without a rider; the others can rely
 * on one.
 */
import { asRecord, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { decipher } from '../world/community/cipher'
import { inviterOf } from '../world/community/identities'
import { initConfig } from '../world/community/initConfig'
import { acceptInvitation } from '../world/community/invitations'
import { members } from '../world/community/members'
import { postbox } from '../world/postbox'
import { type Rider, riders } from '../world/riders'
import { MINUTE } from '../world/time'
import { part, type World } from '../world/world'
import { logIn } from './account'

const LOGIN = 'community'
const MIN_PASSWORD_LENGTH = 6
const CHECK_LIFETIME_MS = 10 * MINUTE

/** When the last correct code was entered, by phone number or email address. */
const checkTimes = part(() => new Map<string, number>())

/**
 * Supplies the names of the login ways as well as the values used where the world sets none of its
 * own.
 */
const standard = initConfig('')
type LoginWay = keyof typeof standard.login_set

/** The back office's settings for one way of logging in. */
export const loginWay = ({ world }: Call, way: LoginWay) =>
  asRecord(asRecord(world.setting('login_set', standard.login_set))[way])

/** Decrypts a field: the pages encrypt phone numbers, email addresses and passwords. */
export function decrypted({ data }: Call, field: string): string {
  // An undecipherable field ends the request here, so callers always get a string. `??` lets an
  // empty text through, and callers that care must check for it.
  return decipher(asText(data[field])) ?? refuse(400, '参数错误')
}

/**
 * Asking for a code to reset a password needs an existing account; `riderOf` is called only for
 * its refusal. Other kinds of request may name an unknown contact, since someone registering has
 * no account yet.
 */
export function sendCode(call: Call, to: string) {
  if (call.data.send_type === 'forget') riderOf(call, to)
  const post = postbox(call.world)
  return post.send(to, LOGIN, post.ticket(LOGIN)) ? '验证码已发送' : refuse(400, '发送失败')
}

/**
 * `field` names the request field that holds the code, because registration sends it as `verify`.
 * The time is written only after the comparison, which relies on `refuse` not returning. A later
 * correct code for the same contact overwrites the earlier time.
 */
export function checkCode(call: Call, to: string, field = 'quick_verify'): void {
  if (!postbox(call.world).isRight(to, asText(call.data[field]))) refuse(400, '验证码错误')
  checkTimes(call.world).set(to, call.now)
}

/** Changing a password or a contact needs a recent code check, not just a session. */
export function requireRecentCheck({ world, now }: Call, contact: string): void {
  // A contact with no noted check counts as checked at time 0, far longer ago than ten minutes,
  // and is refused. A check exactly ten minutes old still passes.
  if (now - (checkTimes(world).get(contact) ?? 0) > CHECK_LIFETIME_MS) refuse(400, '请先完成安全验证')
}

const riderOf = ({ world }: Call, account: string): Rider =>
  riders(world).byAccount(account) ?? refuse(400, '账号不存在')

const passwordWay = (account: string): LoginWay => (account.includes('@') ? 'email' : 'mobile_password')

/**
 * The length is measured on the decrypted text, so five characters are refused and six pass.
 * `pwdState` must be set together with the password, because password login turns down a rider
 * without it.
 */
function newPassword(call: Call): Pick<Rider, 'password' | 'pwdState'> {
  const password = decrypted(call, 'password')
  return password.length < MIN_PASSWORD_LENGTH ? refuse(400, '密码至少需要6位') : { password, pwdState: 1 }
}

/** A new member, with the default picture. The account is "" for one who comes from another service. */
export function join({ world }: Call, account: string): Rider {
  const rider = riders(world).join(account.includes('@') ? { email: account } : { telephone: account })
  return Object.assign(rider, { nickName: `骑士${rider.userId}`, userImg: standard.default_avatar })
}

/**
 * Every check, including the one in `newPassword`, comes before `join`, so a refused request
 * leaves no half-made rider behind.
 */
function register(call: Call) {
  const { world, data } = call
  const account = decrypted(call, 'phone')
  checkCode(call, account, 'verify')
  if (riders(world).byAccount(account)) return refuse(400, '该账号已注册')
  // With a password the account decides which way must be open for registration; without one it is
  // `mobile`, the way of logging in by code.
  if (!loginWay(call, data.password ? passwordWay(account) : 'mobile').is_register)
    return refuse(400, '暂未开放注册')
  if (!data.invite_code && world.setting('need_invite', standard.need_invite))
    return refuse(400, '请输入邀请码')

  const inviter = data.invite_code ? inviterOf(world, data.invite_code) : undefined
  const password = data.password ? newPassword(call) : {}
  // `Object.assign` writes the password into the very rider that `join` returned. Without a
  // password the empty object changes nothing.
  const rider = Object.assign(join(call, account), password)
  if (inviter) acceptInvitation(world, members(world).of(rider), inviter.uid)
  return { ...logIn(call, rider), is_new: 1, info: '注册成功' }
}

export default answers({
  'POST /agapi/user/getVerifyCode': open((call) => {
    const phone = decrypted(call, 'phone')
    // Phone registration counts as closed only when both phone ways refuse it. Even then a
    // logged-in rider or the holder of an existing account still gets a code.
    const isClosed = !loginWay(call, 'mobile').is_register && !loginWay(call, 'mobile_password').is_register
    if (isClosed && !call.rider && !riders(call.world).byAccount(phone))
      return refuse(400, '未开通手机号短信快捷注册')
    return sendCode(call, phone)
  }),
  'POST /agapi/user/getVerifyCodeBind': open((call) => sendCode(call, decrypted(call, 'phone'))),
  'POST /agapi/user/getEmailSends': open((call) => sendCode(call, decrypted(call, 'email'))),
  'POST /agapi/user/quickVerify': (call) => sendCode(call, decrypted(call, 'phone')),
  'POST /agapi/user/quickCheckVerify': open((call) => {
    const phone = decrypted(call, 'phone')
    // The code is checked before the lookup, so whether the account exists is answered only after
    // a correct code. A known account is logged in at once; an unknown one gets `is_exit` 0 and
    // has to register.
    checkCode(call, phone)
    const rider = riders(call.world).byAccount(phone)
    return rider ? { ...logIn(call, rider), is_exit: 1 } : { info: '请完成注册', is_exit: 0 }
  }),
  'POST /agapi/user/quickRegister': open(register),
  'POST /agapi/user/passwordLogin': open((call) => {
    const account = decrypted(call, 'phone')
    if (!loginWay(call, passwordWay(account)).status) return refuse(400, '未开通该登录方式')
    const rider = riderOf(call, account)
    // A rider who never set a password has a falsy `pwdState` and gets the same answer as for a
    // wrong password.
    const isRight = rider.pwdState && rider.password === decrypted(call, 'password')
    return isRight ? logIn(call, rider) : refuse(400, '密码错误')
  }),
  'POST /agapi/user/forgetPassword': open((call) => {
    const account = decrypted(call, 'phone')
    checkCode(call, account)
    // Arguments are evaluated from left to right: an unknown account is refused before the new
    // password is read, and nothing is assigned if the password is too short.
    Object.assign(riderOf(call, account), newPassword(call))
    return { info: '密码设置成功' }
  }),
  'POST /agapi/user/changePassword'(call) {
    const contact = decrypted(call, 'phone')
    // Compares the objects themselves, so the contact must lead to the same rider who sent the
    // request, not merely to some existing account.
    if (riderOf(call, contact) !== call.rider) return refuse(400, '没有权限')
    requireRecentCheck(call, contact)
    Object.assign(call.rider, newPassword(call))
    return { info: '密码设置成功' }
  },
  'POST /agapi/user/judgeExistUser': open((call) => ({
    is_exist: riders(call.world).byAccount(decrypted(call, 'phone')) ? 1 : 0,
  })),
  'POST /agapi/user/passcheck': ({ rider }) => ({ is_password: rider.pwdState }),
  'POST /agapi/user/getInviteCodeUser': open(({ world, data, origin }) => {
    const { nickname, avatar } = inviterOf(world, data.invite_code)
    return { nickname, avatar: new URL(avatar, origin).href, website_name: standard.website_name }
  }),
})

/**
 * Replaces the whole set and gives each standard way an entry, so no way keeps an earlier setting.
 */
function setWays(world: World, read: (way: string) => { status: number; is_register: number }): void {
  world.settings.login_set = Object.fromEntries(
    Object.keys(standard.login_set).map((way) => [way, read(way)]),
  )
}

/**
 * Opens the named ways and closes the rest, for login and registration alike: `only('apple_id')`
 * gives `apple_id` 1 and 1, and `email` 0 and 0.
 */
const only =
  (...ways: string[]) =>
  (world: World) =>
    setWays(world, (way) => ({ status: Number(ways.includes(way)), is_register: Number(ways.includes(way)) }))

export const situations: Situations = {
  'login by password only': only('mobile_password', 'email'),
  'login by other accounts only': only('weixin', 'qy_weixin', 'dingding'),
  'login by Apple only': only('apple_id'),
  'registration closed': (world) => setWays(world, () => ({ status: 1, is_register: 0 })),
  'invitation required': (world) => void (world.settings.need_invite = 1),
  'phone number required': (world) => void (world.settings.other_login_must = 0),
}

const guest = { guest: true }
const withoutLogin = { guest: true, leadsTo: 'user/login-reg/ophonelogin' }

export const examples: Examples = {
  'user/login-reg/ophonelogin': [
    guest,
    { ...guest, name: 'other accounts only', situations: ['login by other accounts only'] },
  ],
  'user/login-reg/adminlogin': guest,
  'user/login-reg/login-reg': guest,
  'user/login-reg/thirdlogin': guest,
  'user/login-reg/logging': guest,
  'user/login-reg/wechat-bind': withoutLogin,
  'user/login-reg/wechat-input-verify': withoutLogin,
  'user/login-reg/wechat-input-code': withoutLogin,
  'user/login-reg/input-code': { ...guest, query: { phone: '13900000009', verify: '123456' } },
  'user/login-reg/input-reg-code': { ...guest, storage: { invite_code: 'R100200' } },
  'user/login-reg/input-verify': [
    { ...guest, query: { phoneNum: '13900000009' } },
    {
      ...guest,
      name: 'long address',
      query: { phoneNum: 'somebody.with.a.long.name@motorcycles.example.com' },
    },
  ],
  'user/login-reg/set-password': { query: { type: 'change' } },
  'user/login-reg/problems-detail': { query: { id: 1 } },
  'user/login-reg/user-protocol': [
    { ...guest, query: { type: 'privacy', id: 2 } },
    { name: 'wallet', query: { type: 'wallet' } },
  ],
}
