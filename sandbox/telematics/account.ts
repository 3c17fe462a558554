import { areaList } from '@vant/area-data'
import { asNumber, asText } from '@/kit/data'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { page } from '../paging'
import { favourites } from '../world/community/mall/marks'
import { members } from '../world/community/members'
import { viewOf } from '../world/community/records'
import { collectedPosts, postsBy } from '../world/community/rights'
import { postbox } from '../world/postbox'
import { riders } from '../world/riders'
import { uploads } from '../world/uploads'
import { part } from '../world/world'
import { userRecord } from './session'

/** The outside accounts ("wechat:mobile", "apple:mobile") that each rider has bound. */
const socials = part(() => new Map<string, Set<string>>())

function socialsOf({ world, rider }: RiderCall): Set<string> {
  const held = socials(world).get(rider.userId) ?? new Set()
  socials(world).set(rider.userId, held)
  return held
}

function setPassword({ rider }: Pick<RiderCall, 'rider'>, password: unknown, again: unknown) {
  const text = asText(password)
  if (text !== again) return refuse(500, '两次输入的密码不一致')
  if (text.length < 8 || text.length > 16) return refuse(500, '密码长度为 8 至 16 位')
  Object.assign(rider, { password: text, pwdState: 1 })
}

function needCode({ world }: Pick<RiderCall, 'world'>, to: string, code: unknown) {
  if (!postbox(world).isRight(to, asText(code))) refuse(500, '验证码错误或已过期')
}

function resetPassword({ world, data }: Call, account: string) {
  needCode({ world }, account, data.captchaCode)
  const rider = riders(world).byAccount(account) ?? refuse(500, '该账号尚未注册')
  return setPassword({ rider }, data.newPwd, data.newPwd2)
}

function rebind(call: RiderCall, kind: 'telephone' | 'email', account: string, code: unknown) {
  needCode(call, account, code)
  if (riders(call.world).byAccount(account)) return refuse(500, '该账号已被其他用户绑定')
  call.rider[kind] = account
}

export default answers({
  'GET /openApi/user/getUserInfo': ({ rider, origin }) => userRecord(rider, origin),
  'POST /openApi/user/modifyUserInfo'({ data, rider }) {
    const { userProvince, userCity, userDistrict } = data
    Object.assign(rider, {
      nickName: asText(data.nickName),
      gender: asNumber(data.gender),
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
    rider.userImg = uploads(world).keep(files[0] ?? refuse(500, '请选择图片'))
  },
  'GET /openApi/user/getCurrentUserInfoWithAgr'(call) {
    const view = viewOf(call)
    const member = members(call.world).of(call.rider)
    return {
      publishCount: postsBy(view, member.uid).length,
      follows: member.follows.size,
      fans: members(call.world).fansOf(member).length,
      collect: collectedPosts(view).length + favourites(call.world, member.uid).length,
      totalPointScore: 1280,
    }
  },

  'POST /openApi/user/modifyNewPwd': (call) => setPassword(call, call.data.newPwd, call.data.newPwd2),
  'POST /openApi/userCenter/editUserPwd'(call) {
    if (call.rider.password !== call.data.oldPassword) return refuse(500, '原密码错误')
    return setPassword(call, call.data.newPwd, call.data.newPwd2)
  },
  'POST /openApi/user/modifyResetPwd'(call) {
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
      [...socialsOf(call)].map((socialType) => ({ socialType })),
      call.data,
    ),
  'POST /openApi/user/bind/wx': (call) => void socialsOf(call).add('wechat:mobile'),
  'POST /openApi/user/unbind/wx': (call) => void socialsOf(call).delete('wechat:mobile'),
  'POST /openApi/user/bind/appleId': (call) => void socialsOf(call).add('apple:mobile'),
  'POST /openApi/user/unbind/appleId': (call) => void socialsOf(call).delete('apple:mobile'),

  'POST /openApi/check/sms/code': ({ data, world }) =>
    postbox(world).isRight(asText(data.phone), asText(data.captchaCode)),
  'POST /openApi/check/email/code': ({ data, world }) =>
    postbox(world).isRight(asText(data.email), asText(data.captchaCode)),
  'POST /openApi/user/disableUserBySelf': ({ rider, world }) => riders(world).leave(rider),
})
