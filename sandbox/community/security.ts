import type { Examples } from '../examples'
import { answers, refuse, type RiderCall, type Situations } from '../frame'
import { riders } from '../world/riders'
import { checkCode, decrypted, sendCode } from './logins'

/** The contact in the field, which must be the member's own. */
function ownContact(call: RiderCall, field = 'phone'): string {
  const contact = decrypted(call, field)
  return riders(call.world).byAccount(contact) === call.rider
    ? contact
    : refuse(400, '与当前绑定的账号不一致')
}

function checkOwnCode(call: RiderCall) {
  checkCode(call, ownContact(call))
  return { info: '验证成功' }
}

export default answers({
  'POST /agapi/user/bindingEmailSend': (call) => sendCode(call, ownContact(call, 'email')),
  'POST /agapi/user/getEmailSend': (call) => sendCode(call, decrypted(call, 'email')),
  'POST /agapi/user/checkVerifyBindDel': checkOwnCode,
  'POST /agapi/weixin/CheckVerify': checkOwnCode,
  'POST /agapi/user/applyCancellation': ({ rider }) =>
    rider.telephone || rider.email ? '申请已提交' : refuse(400, '请先绑定手机号或邮箱'),
  'POST /agapi/user/unbindAccount'(call) {
    checkOwnCode(call)
    riders(call.world).leave(call.rider)
    return { info: '账号已注销' }
  },
})

export const situations: Situations = {
  'no phone number bound'(world) {
    for (const rider of riders(world).all) if (rider.email) rider.telephone = ''
  },
}

export const examples: Examples = {
  'packageA/account/unbind': { query: { type: 'phone' } },
  'packageA/account/rebind': { query: { type: 'phone' } },
  'packageA/account/verify': { query: { type: 'email' }, leadsTo: 'packageA/account/rebind' },
  'packageA/adminsafe/bindinfo': { query: { type: 'email' } },
}
