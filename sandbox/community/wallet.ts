/*
 * Serves the member's wallet: balances, the pay password and buying tokens. Buying creates an
 * order at a price from the table of meals, and the tokens are credited once that order is paid.
 * Changing a pay password normally takes two requests: checking the current one yields a ticket,
 * which the change then uses up. Balances and passwords belong to the ledger's account, while the
 * tickets are kept here, one for each member.
 */
import { randomUUID } from 'node:crypto'
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse, type RiderCall, type Situations } from '../frame'
import { decipher, encipher } from '../world/community/cipher'
import { type Account, ledger, moneyText, toCents, toUnits } from '../world/community/ledger'
import { settle } from '../world/community/mall/orders'
import { orderType, requireShown } from '../world/community/orders'
import { WALLET_AGREEMENT, WALLET_HELP } from '../world/community/stock/walletTexts'
import { postbox } from '../world/postbox'
import { riders } from '../world/riders'
import { MINUTE } from '../world/time'
import { part } from '../world/world'
import { frozenCents } from './walletBills'

const TOKENS_PER_YUAN = 10
const PROOF_LIFETIME_MS = 10 * MINUTE

/**
 * The ids follow from the places, so a new amount in the middle would renumber those after it. The
 * first meal has id 1 and gives 60 tokens for 6.00 yuan.
 */
const meals = [6, 18, 30, 68, 128, 328].map((yuan, place) => ({
  id: place + 1,
  token_num: yuan * TOKENS_PER_YUAN,
  money: yuan.toFixed(2),
}))

const texts: Record<number, [name: string, content: string]> = {
  1: ['钱包服务协议', WALLET_AGREEMENT],
  2: ['钱包帮助', WALLET_HELP],
}

/** The details are the number of tokens. */
export const topUps = orderType<number>({
  prefix: 'C',
  billType: 'topUp',
  channels: ['wechat', 'alipay'],
  onPaid({ id, uid, details: tokens }, _, world) {
    // The ledger counts tokens in hundredths as it does money, so 60 tokens are credited as 6000.
    ledger(world)
      .of(uid)
      .credit('token', toCents(tokens), { type: 'tokensBought', info: '岚币到账', orderId: id })
  },
})

/** For each member, the proof that they have just entered their current pay password. */
const proofs = part(() => new Map<string, { ticket: string; expiresAt: number }>())

const accountOf = ({ world, rider }: RiderCall): Account => ledger(world).of(rider.userId)

/** Requests don't name their platform, so both fields show the same balance. */
export function tokensOf(account: Account) {
  const tokens = toUnits(account.balance('token'))
  return { token_ios: tokens, token_other: tokens }
}

function newPassword({ data }: RiderCall): string {
  // A text that can't be deciphered ends up failing the pattern below, so it gets the same refusal
  // as a password with letters or with five digits.
  const password = decipher(asText(data.password)) ?? ''
  return /^\d{6}$/.test(password) ? password : refuse(400, '密码必须是六位数')
}

function takeProof({ world, rider, data, now }: RiderCall): boolean {
  const proof = proofs(world).get(rider.userId)
  // The proof is removed before it is compared, so it serves for one attempt, even if the ticket
  // turns out to be wrong or too old.
  proofs(world).delete(rider.userId)
  return proof !== undefined && proof.ticket === data.ticket && now < proof.expiresAt
}

/**
 * The code is repeated in the refusal's data, where the client can tell the reasons apart. Callers
 * don't return its result: they rely on `refuse` throwing.
 */
const notReady = (error_code: string, info: string) => refuse(400, info, { error_code, info })

export default answers({
  'GET /payapi/Index/get_my_wallet'(call) {
    // Refunds that have fallen due are part of the balance.
    settle(call.world)
    const account = accountOf(call)
    if (!call.rider.telephone) notReady('no_phone', '请先绑定手机号码')
    if (!account.payPassword) notReady('no_password', '请先设置支付密码')
    // A withdrawal has already left the balance, so it is added again for the total: of 100 yuan
    // with 20 under way, 80 are usable, 20 frozen and 100 shown in all.
    const [usable, frozen] = [account.balance('money'), frozenCents(account, call.now)]
    return {
      all_money: moneyText(usable + frozen),
      enable_money: moneyText(usable),
      disable_money: moneyText(frozen),
      ...tokensOf(account),
      status: 1,
    }
  },
  'GET /payapi/Index/get_user_pay_set': (call) => ({
    isWalletOpen: 1,
    has_password: accountOf(call).payPassword ? 1 : 0,
  }),
  'POST /payapi/Index/get_payment': open(({ data }) => {
    const [name, content] = texts[asNumber(data.id)] ?? refuse(400, '内容不存在')
    return { name, content }
  }),

  'POST /payapi/Index/check_password'(call) {
    // The result isn't looked at, so a wrong password has to end the request inside
    // `checkPassword`, before a ticket exists.
    accountOf(call).checkPassword(call.data.password)
    const ticket = randomUUID()
    // A new ticket replaces the member's earlier one. It is valid for less than ten full minutes:
    // at `expiresAt` itself it has expired.
    proofs(call.world).set(call.rider.userId, { ticket, expiresAt: call.now + PROOF_LIFETIME_MS })
    return { ticket }
  },
  'POST /payapi/Index/set_password'(call) {
    const account = accountOf(call)
    // This comes before the proof is taken, so a malformed new password is refused without using
    // up the ticket.
    const password = newPassword(call)
    // Setting the current password again passes, so that a request whose response was lost can be repeated.
    const mayChange = !account.payPassword || takeProof(call) || account.tryPassword(password)
    if (!mayChange) notReady('no_proof', '请先验证原支付密码')
    account.setPassword(password)
    return { info: '支付密码设置成功' }
  },
  'GET /payapi/Index/forget_password'(call) {
    const password = newPassword(call)
    // A wrong code is an ordinary answer with status 0, not a refusal, and leaves the password as
    // it was.
    if (!postbox(call.world).isRight(call.rider.telephone, asText(call.data.verify))) {
      return { status: 0, info: '验证码错误' }
    }
    accountOf(call).setPassword(password)
    return { status: 1, info: '支付密码已重置' }
  },

  'POST /payapi/Index/topup_tokens': (call) => ({
    money: [tokensOf(accountOf(call))],
    recharge_remark: {
      name: '充值说明',
      content:
        `<p>1. 每元可兑换 ${TOKENS_PER_YUAN} 岚币，支付成功后立即到账。</p>` +
        '<p>2. 岚币可用于打赏、付费内容和悬赏提问。</p><p>3. 岚币不可退款、转让或提现。</p>' +
        '<p>4. 未到账请<a href="/packageA/set/contact">联系客服</a>。</p>',
    },
    meal: meals,
  }),
  'POST /payapi/Index/recharge_token'({ world, rider, data }) {
    const { token_num, money } = meals.find(({ id }) => id === Number(data.id)) ?? refuse(400, '套餐不存在')
    requireShown(data, toCents(money))
    // The price and the number of tokens come from the table, not from the request. The number is
    // stored as the order's details, from which `onPaid` credits it.
    const order = { uid: rider.userId, title: `充值${token_num}岚币`, price: { money: toCents(money) } }
    return { order_id: topUps.create(world, order, token_num).id }
  },
})

export const situations: Situations = {
  'no pay password'(world) {
    for (const { userId } of riders(world).all) ledger(world).of(userId).payPassword = undefined
  },
}

export const examples: Examples = {
  'packageB/wallet/wallet': [{}, { name: 'without a pay password', situations: ['no pay password'] }],
  'packageB/wallet/enter_code': { query: () => ({ code: encipher('135790') }) },
  'packageB/wallet/wallet_config': { taps: ['payPassword.change'] },
}
