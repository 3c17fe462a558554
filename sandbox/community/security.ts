/*
 * Handles the codes that confirm a rider's phone or email, and the closing of an account. Closing
 * takes two requests: `applyCancellation` records the agreement in `leavers`, and `unbindAccount`
 * requires that record and a valid code before the rider leaves.
 */
import type { Examples } from '../examples'
import { answers, refuse, type RiderCall, type Situations } from '../frame'
import { riders } from '../world/riders'
import { part } from '../world/world'
import { checkCode, decrypted, sendCode } from './logins'

/** The members who have agreed to the terms for closing their account. */
const leavers = part(() => new Set<string>())

/** The contact in the field, which must be the member's own. */
function ownContact(call: RiderCall, field = 'phone'): string {
  const contact = decrypted(call, field)
  // Looks up whose account the contact is and compares riders, so a contact that belongs to
  // somebody else or to nobody is refused.
  return riders(call.world).byAccount(contact) === call.rider
    ? contact
    : refuse(400, '与当前绑定的账号不一致')
}

function checkOwnCode(call: RiderCall) {
  // The contact is checked before the code. The result of `checkCode` isn't used, so a wrong code
  // has to end the request from inside it.
  checkCode(call, ownContact(call))
  return { info: '验证成功' }
}

export default answers({
  'POST /agapi/user/bindingEmailSend': (call) => sendCode(call, ownContact(call, 'email')),
  'POST /agapi/user/getEmailSend': (call) => sendCode(call, decrypted(call, 'email')),
  'POST /agapi/user/checkVerifyBindDel': checkOwnCode,
  'POST /agapi/weixin/CheckVerify': checkOwnCode,
  'POST /agapi/user/applyCancellation': ({ rider, world }) => {
    // Closing the account later needs a code for a bound contact, so a rider with neither couldn't
    // finish it.
    if (!rider.telephone && !rider.email) return refuse(400, '请先绑定手机号或邮箱')
    leavers(world).add(rider.userId)
    return '申请已提交'
  },
  'POST /agapi/user/unbindAccount'(call) {
    if (!leavers(call.world).has(call.rider.userId)) return refuse(400, '请先同意注销协议')
    checkOwnCode(call)
    riders(call.world).leave(call.rider)
    return { info: '账号已注销' }
  },
})

export const situations: Situations = {
  'no phone number bound'(world) {
    // Only riders with an email lose their phone number, so each one keeps a contact to confirm
    // with.
    for (const rider of riders(world).all) if (rider.email) rider.telephone = ''
  },
}

export const examples: Examples = {
  'packageA/account/unbind': { query: { type: 'phone' } },
  'packageA/account/rebind': { query: { type: 'phone' } },
  'packageA/account/verify': { query: { type: 'email' }, leadsTo: 'packageA/account/rebind' },
  'packageA/adminsafe/bindinfo': { query: { type: 'email' } },
}
