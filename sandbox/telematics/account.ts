/*
 * Answers what riders ask about their own account: profile, picture, passwords, contacts, linked
 * social accounts and cancellation. The handlers pick fields from the request and pass them to a
 * few helpers, which check them first and then change the rider's record or another part of the
 * world. Most handlers get the rider from the session; the two for a forgotten password are `open`
 * and find the rider by phone or email. Cancelling depends on an earlier request, as `checkCode`
 * must have noted a passed check shortly before. The examples at the end set up the app's pages
 * about the same matters.
 */
import { areaList } from '@vant/area-data'
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { page } from '../paging'
import { ledger, toUnits } from '../world/community/ledger'
import { favourites } from '../world/community/mall/marks'
import { members } from '../world/community/members'
import { viewOf } from '../world/community/records'
import { collectedPosts, postsBy } from '../world/community/rights'
import { postbox } from '../world/postbox'
import { riders } from '../world/riders'
import { APPLE, socialAccounts, WECHAT, weChatId } from '../world/socialAccounts'
import { MINUTE } from '../world/time'
import { uploads } from '../world/uploads'
import { part } from '../world/world'
import { GENDERS, userRecord } from './session'
import { confirmation } from './vehicles'

/** When each rider last passed the code check. The request that cancels an account carries no proof of its own. */
const cancellationChecks = part(() => new Map<string, number>())

/**
 * Refuses only if somebody else has the social account. Binding one's own again passes, so a
 * repeated request does no harm.
 */
function bindSocial({ world, rider }: RiderCall, socialType: string, openId: string) {
  const owner = socialAccounts(world).owner(socialType, openId)
  if (owner && owner !== rider) return refuse(500, '该账号已被其他用户绑定')
  socialAccounts(world).bind(rider, socialType, openId)
  return confirmation('绑定成功')
}

function unbindSocial({ world, rider }: RiderCall, socialType: string) {
  socialAccounts(world).unbind(rider, socialType)
  return confirmation('解绑成功')
}

/**
 * Tells whether the code is right instead of refusing. "SMS_USER_SIGN_OUT" and
 * "EMAIL_USER_SIGN_OUT" also open the way to cancelling the account, while a code for logging in
 * doesn't.
 */
function checkCode({ world, rider, data, now }: RiderCall, to: string): boolean {
  const isRight = postbox(world).isRight(to, asText(data.captchaCode), asText(data.templateId))
  // A code may be right for an address that isn't this rider's. The answer is then still true, but
  // it doesn't permit cancelling.
  const isOwn = riders(world).byAccount(to) === rider
  if (isRight && isOwn && asText(data.templateId).endsWith('USER_SIGN_OUT'))
    cancellationChecks(world).set(rider.userId, now)
  return isRight
}

/**
 * Both checks come before the change, so a refusal leaves the old password as it was. Lengths of 8
 * and 16 are still allowed. `pwdState` is set together with the password and must stay in step
 * with it.
 */
function setPassword({ rider }: Pick<RiderCall, 'rider'>, password: unknown, again: unknown) {
  const text = asText(password)
  if (text !== again) return refuse(500, '两次输入的密码不一致')
  if (text.length < 8 || text.length > 16) return refuse(500, '密码长度为 8 至 16 位')
  Object.assign(rider, { password: text, pwdState: 1 })
}

/**
 * Relies on `refuse` to throw: the callers go straight on to the change and look at no result.
 */
function needCode({ world }: Pick<RiderCall, 'world'>, to: string, code: unknown) {
  if (!postbox(world).isRight(to, asText(code))) refuse(500, '验证码错误或已过期')
}

/**
 * The code is checked before the account is looked up, so a wrong code gets the same refusal
 * whether or not the account exists.
 */
function resetPassword({ world, data }: Call, account: string) {
  needCode({ world }, account, data.captchaCode)
  const rider = riders(world).byAccount(account) ?? refuse(500, '该账号尚未注册')
  return setPassword({ rider }, data.newPwd, data.newPwd2)
}

/**
 * An account counts as taken even if it is the rider's own present one, since the owner isn't
 * compared with the rider as in `bindSocial`.
 */
function rebind(call: RiderCall, kind: 'telephone' | 'email', account: string, code: unknown) {
  needCode(call, account, code)
  if (riders(call.world).byAccount(account)) return refuse(500, '该账号已被其他用户绑定')
  call.rider[kind] = account
}

export default answers({
  'GET /openApi/user/getUserInfo': ({ rider, origin }) => userRecord(rider, origin),
  'POST /openApi/user/modifyUserInfo'({ data, rider }) {
    // The request carries only area codes; the names are looked up and stored beside them, and an
    // unknown code gets an empty name. For an unknown gender `indexOf` gives -1, which `Math.max`
    // turns into 0, the first of `GENDERS`.
    const { userProvince, userCity, userDistrict } = data
    Object.assign(rider, {
      nickName: asText(data.nickName),
      gender: Math.max(0, GENDERS.indexOf(asText(data.gender))),
      birthday: asText(data.birthday),
      userProvince: asText(userProvince),
      userProvinceName: areaList.province_list[asText(userProvince)] ?? '',
      userCity: asText(userCity),
      userCityName: areaList.city_list[asText(userCity)] ?? '',
      userDistrict: asText(userDistrict),
      userDistrictName: areaList.county_list[asText(userDistrict)] ?? '',
    })
  },
  'POST /openApi/user/savaUserImage'({ files, rider, world }) {
    // Without a file `refuse` ends the request before anything is assigned, so the old picture
    // stays.
    rider.userImg = uploads(world).keep(files[0] ?? refuse(500, '请选择图片'))
    return confirmation('头像已更新')
  },
  'GET /openApi/user/getCurrentUserInfoWithAgr'(call) {
    const view = viewOf(call)
    const member = members(call.world).of(call.rider)
    // `collect` is one number for two kinds of things: collected posts and favourites from the
    // mall. With 3 posts and 2 favourites it is 5.
    return {
      publishCount: postsBy(view, member.uid).length,
      follows: member.follows.size,
      fans: members(call.world).fansOf(member).length,
      collect: collectedPosts(view).length + favourites(call.world, member.uid).length,
      totalPointScore: toUnits(ledger(call.world).of(member.uid).balance('score')),
    }
  },

  'POST /openApi/user/modifyNewPwd'(call) {
    // Only for riders without a password, as no proof is asked for here. All others must give the
    // old password or a code.
    if (call.rider.password) return refuse(500, '该账号已设置过密码')
    return setPassword(call, call.data.newPwd, call.data.newPwd2)
  },
  'POST /openApi/userCenter/editUserPwd'(call) {
    if (call.rider.password !== call.data.oldPassword) return refuse(500, '原密码错误')
    return setPassword(call, call.data.newPwd, call.data.newPwd2)
  },
  'POST /openApi/user/modifyResetPwd'(call) {
    // The code must have gone to the number on record. A number in the request isn't looked at.
    needCode(call, call.rider.telephone, call.data.captchaCode)
    return setPassword(call, call.data.newPwd, call.data.newPwd2)
  },
  'POST /openApi/user/modifyForgetPwdByPhone': open((call) => resetPassword(call, asText(call.data.phone))),
  'POST /openApi/user/modifyForgetPwdByEmail': open((call) => resetPassword(call, asText(call.data.email))),
  'POST /openApi/user/update/bind/phone': (call) =>
    rebind(call, 'telephone', asText(call.data.newPhone), call.data.newPhoneCode),
  'POST /openApi/user/update/bind/email': (call) =>
    rebind(call, 'email', asText(call.data.newEmail), call.data.newEmailCode),

  'POST /openApi/userSocial/userId/social': (call) =>
    page(
      socialAccounts(call.world)
        .typesOf(call.rider)
        .map((socialType) => ({ socialType })),
      call.data,
    ),
  'POST /openApi/user/bind/wx': (call) => bindSocial(call, WECHAT, weChatId(asText(call.data.code))),
  'POST /openApi/user/unbind/wx': (call) => unbindSocial(call, WECHAT),
  'POST /openApi/user/bind/appleId': (call) => bindSocial(call, APPLE, asText(call.data.openId)),
  'POST /openApi/user/unbind/appleId': (call) => unbindSocial(call, APPLE),

  'POST /openApi/check/sms/code': (call) => checkCode(call, asText(call.data.phone)),
  'POST /openApi/check/email/code': (call) => checkCode(call, asText(call.data.email)),
  'POST /openApi/user/disableUserBySelf'({ rider, world, now }) {
    // A rider who never passed the check gets -Infinity, so the time since then is infinite and
    // the request is refused. After a check at 10:00:00 cancelling works up to and including
    // 10:05:00.
    const checkedAt = cancellationChecks(world).get(rider.userId) ?? -Infinity
    if (now - checkedAt > 5 * MINUTE) return refuse(500, '验证码错误或已过期')
    riders(world).leave(rider)
  },
})

const home = {
  id: '1',
  receiver: '林风',
  phone: '13800000001',
  dq: '浙江省 杭州市 西湖区',
  regionIds: ['330000', '330100', '330106'],
  address: '文晖路 8 号 2 幢 501',
  isDefault: true,
}

export const examples: Examples = {
  'pages/baseInfo/setPwd/setPwd': [{}, { name: 'by code', taps: ['app.setPwd.type2'] }],
  'pages/baseInfo/forgotPassword/forgotPassword': { guest: true },
  'pages/baseInfo/explanatoryText/explanatoryText': { query: { fieldCode: 'APP_PRIVACY_POLICY' } },
  'pages/home/userPage/addressManage': {
    // The key contains the rider's id, so it must be built from the rider of the scene. The second
    // address overrides `isDefault`, which leaves one default in the book.
    storage: ({ rider }) => ({
      [`addressBook/${rider.userId}`]: [
        home,
        { ...home, id: '2', address: '滨江大道 88 号', isDefault: false },
      ],
    }),
  },
  'pages/home/userPage/addressForm': [{}, { name: 'editing', messages: { setData: home } }],
}
