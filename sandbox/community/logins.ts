import { asText } from '@/kit/data'
import { answers, type Call, open, refuse } from '../frame'
import { decipher } from '../world/community/cipher'
import { members } from '../world/community/members'
import { postbox } from '../world/postbox'
import { type Rider, riders } from '../world/riders'
import { logIn } from './account'

const LOGIN = 'community'

/** Decrypts a field: the pages encrypt phone numbers, email addresses and passwords. */
function decrypted({ data }: Call, field: string): string {
  return decipher(asText(data[field])) ?? refuse(400, '参数错误')
}

function sendCode({ world }: Call, to: string) {
  const post = postbox(world)
  return post.send(to, LOGIN, post.ticket(LOGIN)) ? '验证码已发送' : refuse(400, '发送失败')
}

function checkCode(call: Call, to: string, field = 'quick_verify'): void {
  if (!postbox(call.world).isRight(to, asText(call.data[field]))) refuse(400, '验证码错误')
}

function withPassword(call: Call): Rider {
  const rider = riders(call.world).byAccount(decrypted(call, 'phone'))
  if (!rider) return refuse(400, '账号不存在')
  return rider.password === decrypted(call, 'password') ? rider : refuse(400, '密码错误')
}

function changePassword(call: Call) {
  const rider = riders(call.world).byAccount(decrypted(call, 'phone')) ?? refuse(400, '账号不存在')
  Object.assign(rider, { password: decrypted(call, 'password'), pwdState: 1 })
  return { info: '密码设置成功' }
}

/** Refuses a login through another provider, whose codes the stand-ins can't verify. */
const unavailable = (info: string) => open(() => refuse(400, info))

export default answers({
  'POST /agapi/user/getVerifyCode': open((call) => sendCode(call, decrypted(call, 'phone'))),
  'POST /agapi/user/getVerifyCodeBind': open((call) => sendCode(call, decrypted(call, 'phone'))),
  'POST /agapi/user/getEmailSends': open((call) => sendCode(call, decrypted(call, 'email'))),
  'POST /agapi/user/quickVerify': (call) => sendCode(call, decrypted(call, 'phone')),
  'POST /agapi/user/quickCheckVerify': open((call) => {
    const phone = decrypted(call, 'phone')
    checkCode(call, phone)
    const rider = riders(call.world).byAccount(phone)
    return rider ? { ...logIn(call, rider), is_exit: 1 } : { info: '请完成注册', is_exit: 0 }
  }),
  'POST /agapi/user/quickRegister': open((call) => {
    const telephone = decrypted(call, 'phone')
    checkCode(call, telephone, 'verify')
    if (riders(call.world).byAccount(telephone)) return refuse(400, '该手机号已注册')
    return { ...logIn(call, riders(call.world).join({ telephone })), is_new: 1, info: '注册成功' }
  }),
  'POST /agapi/user/passwordLogin': open((call) => logIn(call, withPassword(call))),
  'POST /agapi/user/forgetPassword': open((call) => {
    checkCode(call, decrypted(call, 'phone'))
    return changePassword(call)
  }),
  'POST /agapi/user/changePassword': changePassword,
  'POST /agapi/user/judgeExistUser': open((call) => ({
    is_exist: riders(call.world).byAccount(decrypted(call, 'phone')) ? 1 : 0,
  })),
  'POST /agapi/user/checkVerifyBind': (call) => {
    checkCode(call, decrypted(call, 'phone'))
    return logIn(call, call.rider)
  },
  'POST /agapi/user/checkVerifyBindDel': (call) => {
    checkCode(call, decrypted(call, 'phone'))
    return { info: '验证成功' }
  },
  'POST /agapi/user/unbindAccount': (call) => {
    checkCode(call, decrypted(call, 'phone'))
    riders(call.world).leave(call.rider)
    return { info: '账号已注销' }
  },
  'POST /agapi/user/applyCancellation': () => '申请已提交',
  'POST /agapi/user/passcheck': ({ rider }) => ({ is_password: rider.pwdState }),
  'POST /agapi/user/getInviteCodeUser': open(({ world, data, origin }) => {
    const member = members(world).all.find(({ shareCode }) => shareCode === data.invite_code)
    if (!member) return refuse(400, '该邀请码无效')
    const { nickname, avatar } = member
    return { nickname, avatar: new URL(avatar, origin).href, website_name: '岚峰车友社区' }
  }),

  'POST /agapi/user/dingdingLogin': unavailable('未开通钉钉注册'),
  'POST /agapi/user/iosLogin': unavailable('未开通ios一键注册'),
  'POST /agapi/Weixin/wechat_qy': unavailable('未开通企业微信登录'),
  'POST /agapi/Weixin/wechat_qy_mini': unavailable('未开通企业微信登录'),
  'POST /agapi/Weixin/qiye_test': unavailable('未开通企业微信登录'),
  'POST /agapi/Weixin/weChatLogin': unavailable('微信登录暂不可用'),
  'POST /agapi/Weixin/MiniProgram': unavailable('微信登录暂不可用'),
  'POST /agapi/Weixin/appWechatLogin': unavailable('微信登录暂不可用'),
  'POST /agapi/Weixin/getOpenId': unavailable('微信登录暂不可用'),
  'POST /agapi/user/isBindMobilePhone': ({ rider }) => ({ is_bind: rider.telephone ? 1 : 0 }),
  'POST /agapi/user/wechatBindPhone': unavailable('微信登录暂不可用'),
  'POST /agapi/user/ddBindPhone': unavailable('未开通钉钉注册'),
  'POST /agapi/user/iosBindAccount': unavailable('未开通ios一键注册'),
  'POST /agapi/user/cancelRegister': () => '已取消',

  'POST /agapi/user/getLoginInfo': () =>
    ['weixin', 'dingding', 'apple_id', 'qy_weixin'].map((sign) => ({ sign, is_bind: 0, name: '' })),
  'POST /agapi/user/unbindOtherLogin': () => ({ info: '已解除绑定' }),
  'POST /agapi/user/wechatBindDel': () => '已解除绑定',
  'POST /agapi/user/ddBindAccount': () => refuse(400, '未开通钉钉登录'),
  'POST /agapi/user/bindWechat': () => refuse(400, '未开通企业微信登录'),
  'POST /agapi/user/getBindWechatUrl': () => refuse(400, '未开通企业微信登录'),
})
