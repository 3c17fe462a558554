/*
 * Logs riders in with accounts of other services or a number confirmed by the simulated carrier,
 * and binds such accounts to riders. For a provider, a code is redeemed for an openid, which leads
 * to a known rider or, if registration is open, to a new one without phone or email. `bindAccount`
 * later completes that account or merges it into an existing one. The carrier login needs three
 * calls in order: `onekey_login` stores a token, `get_phone` spends it for the number, and
 * `login_account` spends the number.
 */
import { asRecord, asText, parseJson } from '@/kit/data'
import { answers, type Call, open, refuse, reply, type RiderCall } from '../frame'
import { identities, type Provider, weChatBindings } from '../world/community/identities'
import { ledger } from '../world/community/ledger'
import { riders } from '../world/riders'
import { MINUTE } from '../world/time'
import { part } from '../world/world'
import { logIn } from './account'
import { checkCode, decrypted, join, loginWay, requireRecentCheck } from './logins'

/**
 * Used both when a provider is switched off and when it accepts known riders but no new ones.
 */
const CLOSED: Record<Provider, string> = {
  weixin: '未开通微信注册',
  qy_weixin: '未开通企业微信登录',
  dingding: '未开通钉钉注册',
  apple_id: '未开通ios一键注册',
}

/** The number on the SIM card of every simulated phone. */
const SIM_NUMBER = '13800000001'

/**
 * Holds what passes between the three carrier calls: tokens not yet spent, and for each number the
 * time in milliseconds at which it was given out.
 */
const carrier = part(() => ({ tokens: new Set<string>(), numbersGivenAt: new Map<string, number>() }))

function authorisationPage(call: Call, provider: Provider, back: string): string {
  if (!loginWay(call, provider).status) return refuse(400, CLOSED[provider])
  // URLSearchParams escapes `back`, which can hold a `#` or `?` of its own. Joined in unescaped,
  // the part after `#` would be cut off as a fragment.
  return `${call.origin}/providers/login?${new URLSearchParams({ provider, back }).toString()}`
}

/** A binding returns to the back-end first, with a ticket that says whose it is. */
function weChatReturn({ world, data, rider, origin }: Call): string {
  const url = asText(data.url)
  // Without a rider there is nobody to bind to, so the address is returned unchanged, as it is for
  // an ordinary login.
  if (!rider || !url.endsWith('/weChatOauthBind')) return url
  const ticket = crypto.randomUUID()
  // `jumpUrl` stays in the world with the ticket, so the return address needs to carry only the
  // ticket.
  weChatBindings(world).set(ticket, { rider, jumpUrl: asText(data.jumpUrl) })
  return `${origin}/providers/bind/${ticket}`
}

/**
 * Serves as the default for `openid` in `logInAs`, so it isn't called when the caller passes an
 * openid, as the iOS login does.
 */
const redeemed = ({ world, data }: Call, provider: Provider) =>
  identities(world).redeem(provider, asText(data.code))

/** Logs in with another service's account. A new user gets an account without a phone number. */
function logInAs(call: Call, provider: Provider, openid = redeemed(call, provider)) {
  const known = identities(call.world).riderOf(provider, openid)
  const { status, is_register } = loginWay(call, provider)
  // `status` closes the provider to everybody, `is_register` only to newcomers: with status 1 and
  // is_register 0, a known rider gets in and an unknown one is refused.
  if (!status || !(known || is_register)) return refuse(400, CLOSED[provider])
  if (known) return logIn(call, known)
  const rider = join(call, '')
  // Without this binding, the next login with the same openid would find no rider and create
  // another account.
  identities(call.world).bind(provider, openid, rider)
  return { ...logIn(call, rider), is_new: 1 }
}

/**
 * Either a phone number or an email address is enough to finish an account.
 */
const isUnfinished = ({ rider }: RiderCall) => !rider.telephone && !rider.email

/** Binds a phone number or an email address. An unfinished account merges into the one that already has it. */
function bindAccount(call: RiderCall) {
  const { world, rider } = call
  const account = decrypted(call, 'phone')
  const field = account.includes('@') ? 'email' : 'telephone'
  // Comes before any change to the accounts, so a code that is refused leaves both of them as they
  // were.
  checkCode(call, account)
  // Applies only when a number or address is being replaced: the old one must have been checked
  // recently. A first binding skips this.
  if (rider[field]) requireRecentCheck(call, rider[field])
  // If nobody has the account yet, the rider counts as its owner, so a new account and the rider's
  // own take the same branch.
  const owner = riders(world).byAccount(account) ?? rider
  if (owner === rider) rider[field] = account
  else if (!isUnfinished(call)) return refuse(400, '该账号已被绑定')
  else {
    // The provider identities pass to the owner before the unfinished account leaves, so that
    // later logins with them lead to the owner.
    identities(world).handOver(rider, owner)
    riders(world).leave(rider)
  }
  // After a merge this is the other account, so the caller goes on as that rider and not as the
  // one who sent the request.
  return logIn(call, owner)
}

/**
 * Takes the provider first and returns the handler, so one function serves several endpoints.
 */
export const bindProvider = (provider: Provider) => (call: RiderCall) => {
  const openid = redeemed(call, provider)
  const owner = identities(call.world).riderOf(provider, openid)
  // Binding an account that is already the rider's own passes; only another rider's is refused.
  if (owner && owner !== call.rider) return refuse(400, '该账号已被绑定')
  identities(call.world).bind(provider, openid, call.rider)
  return { info: '绑定成功' }
}

function unbind({ world, rider }: RiderCall, provider?: Provider) {
  // A type missing from `UNBIND_TYPES` arrives as undefined and is refused while the arguments are
  // evaluated, so nothing is unbound.
  identities(world).unbind(provider ?? refuse(400, '参数错误'), rider)
  return { info: '已解除绑定' }
}

/**
 * Translates the client's words, which differ from the provider names: `ios` means `apple_id`, and
 * `wechat` means `qy_weixin`. The `weixin` binding is removed by `wechatBindDel` instead.
 */
const UNBIND_TYPES: Record<string, Provider> = { dingding: 'dingding', ios: 'apple_id', wechat: 'qy_weixin' }
/**
 * Ends in `#`, so paths added to it become part of the fragment.
 */
const COMMUNITY = '/hybrid/html/cmty/#'

/** These codes come from mini programs and native apps, which aren't simulated. */
const unavailable = open(() => refuse(400, '微信登录暂不可用'))

export default answers({
  'POST /agapi/Weixin/weChatLogin': open((call) => authorisationPage(call, 'weixin', weChatReturn(call))),
  'POST /agapi/Weixin/weChatOauth': open((call) => logInAs(call, 'weixin')),
  'POST /agapi/Weixin/qiye_test': open((call) =>
    authorisationPage(call, 'qy_weixin', `${call.origin}${COMMUNITY}/user/login-reg/ophonelogin`),
  ),
  'POST /agapi/Weixin/wechat_qy': open((call) => logInAs(call, 'qy_weixin')),
  'POST /agapi/user/dingdingLogin': open((call) => logInAs(call, 'dingding')),
  'POST /agapi/user/iosLogin': open((call) => {
    const { identityToken, openid } = asRecord(parseJson(asText(call.data.info)))
    // The token has to match the openid sent with it: openid `x1` needs `apple-x1`.
    if (identityToken !== `apple-${asText(openid)}`) return refuse(400, '授权已失效，请重新登录')
    return logInAs(call, 'apple_id', asText(openid))
  }),
  'POST /agapi/Weixin/wechat_qy_mini': unavailable,
  'POST /agapi/Weixin/MiniProgram': unavailable,
  'POST /agapi/Weixin/appWechatLogin': unavailable,
  'POST /agapi/Weixin/getOpenId': unavailable,

  'POST /cloud/onekey_login': open(({ world, data }) => {
    const isGenuine = data.access_token === `carrier-${asText(data.openid)}`
    // Only a token that matches its openid is stored, so `get_phone` refuses any other.
    if (isGenuine) carrier(world).tokens.add(asText(data.access_token))
    return reply(isGenuine ? { code: 200, msg: 'ok' } : { code: 400, msg: 'error', data: '运营商验证失败' })
  }),
  'POST /agapi/user/get_phone': open(({ world, data, now }) => {
    // `delete` is false for an unknown token and for a spent one, so a token yields the number
    // once.
    if (!carrier(world).tokens.delete(asText(data.token_key))) return refuse(400, '运营商验证失败')
    carrier(world).numbersGivenAt.set(SIM_NUMBER, now)
    return { phone: SIM_NUMBER }
  }),
  /** Takes only a number that the carrier has just confirmed, and only once. */
  'POST /agapi/user/login_account': open((call) => {
    const phone = decrypted(call, 'phone')
    const { numbersGivenAt } = carrier(call.world)
    // A number that was never given out counts as given at time 0, far more than a minute ago, and
    // is refused. An age of exactly one minute still passes.
    if (call.now - (numbersGivenAt.get(phone) ?? 0) > MINUTE) return refuse(400, '运营商验证失败')
    numbersGivenAt.delete(phone)
    // Looked up before `join`, since afterwards the new rider would be found as well and `is_new`
    // couldn't be told.
    const known = riders(call.world).byAccount(phone)
    return { ...logIn(call, known ?? join(call, phone)), is_new: known ? 0 : 1 }
  }),

  'POST /agapi/user/isMustBindPhone': (call) => ({ must_bind: isUnfinished(call) ? 1 : 0 }),
  'POST /agapi/user/isBindMobilePhone': ({ rider }) => ({ is_bind: rider.telephone ? 1 : 0 }),
  'POST /agapi/user/checkVerifyBind': bindAccount,
  'POST /agapi/user/wechatBindPhone': bindAccount,
  'POST /agapi/user/ddBindPhone': bindAccount,
  'POST /agapi/user/iosBindAccount': bindAccount,
  'POST /agapi/user/cancelRegister'(call) {
    // Keeps an account with a phone number or email address from being removed this way.
    if (!isUnfinished(call)) return refuse(400, '账号已完成注册')
    riders(call.world).leave(call.rider)
    return '已取消'
  },

  'POST /agapi/user/getLoginInfo': ({ world, rider }) =>
    (['weixin', 'dingding', 'apple_id', 'qy_weixin'] as const).map((sign) => {
      // The rider's own nickname is sent for each bound service, as this code asks for no separate
      // name.
      const isBound = identities(world).isBound(sign, rider)
      return { sign, is_bind: isBound ? 1 : 0, name: isBound ? rider.nickName : '' }
    }),
  'POST /agapi/user/unbindOtherLogin': (call) => unbind(call, UNBIND_TYPES[asText(call.data.type)]),
  'POST /agapi/user/wechatBindDel'(call) {
    // The ledger has a WeChat flag of its own besides the binding, so both have to be cleared.
    ledger(call.world).of(call.rider.userId).hasWeChat = false
    return unbind(call, 'weixin')
  },
  'POST /agapi/user/ddBindAccount': bindProvider('dingding'),
  'POST /agapi/user/bindWechat': bindProvider('qy_weixin'),
  'POST /agapi/user/getBindWechatUrl': (call) =>
    authorisationPage(
      call,
      'qy_weixin',
      `${call.origin}${COMMUNITY}/${asText(call.data.back_url).replace(/^#?\//, '')}`,
    ),
})
