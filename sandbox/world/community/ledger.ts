import { asNumber, asText } from '@/kit/data'
import { refuse } from '../../frame'
import { riders } from '../riders'
import { dateText, HOUR } from '../time'
import { part, type World } from '../world'
import { decipher } from './cipher'
import { members } from './members'
import { walletHistory } from './stock/walletHistory'

// Money, tokens and points. Every amount is a whole number of cents, that is hundredths of its unit: 5 points are 500.

export const POINT_KINDS = { score: '积分', fuel: '油滴' } as const
export type PointKind = keyof typeof POINT_KINDS
export type Currency = 'money' | 'token' | PointKind

/** "yue" is the wallet's balance, "virtual" tokens, "integral" points. */
export type Channel = 'wechat' | 'alipay' | 'yue' | 'virtual' | 'integral'

/** The back-end's codes for what a bill was about. */
export const BILL = {
  spending: 1,
  income: 2,
  mall: 3,
  withdrawal: 5,
  refund: 6,
  membership: 7,
  activity: 8,
  topUp: 9,
  tokensBought: 10,
  tipGiven: 11,
  board: 12,
  tipReceived: 13,
  postSold: 20,
  answerReward: 21,
  bountyReturned: 23,
  onlookerFee: 24,
  onlookerIncome: 25,
  bounty: 26,
  postBought: 30,
  promotion: 33,
} as const

/** The pay password of the first two riders. Everybody else has yet to set one. */
export const PAY_PASSWORD = '246810'

const MAX_WRONG_TRIES = 5
const LOCK_MS = 3 * HOUR

export const toCents = (amount: unknown): number => Math.round(asNumber(amount) * 100)
/** 1250 → "12.50" */
export const moneyText = (cents: number): string => (cents / 100).toFixed(2)
/** 500 → 5, for tokens and points. */
export const toUnits = (cents: number): number => cents / 100

export const isPointKind = (flag: unknown): flag is PointKind => Object.hasOwn(POINT_KINDS, asText(flag))

/** What a bill says besides its amount. */
export interface BillNote {
  type: keyof typeof BILL
  info: string
  orderId?: string
  /** WeChat or Alipay, where the money came from or went to. */
  provider?: 'wechat' | 'alipay'
  providerOrderId?: string
  /** The page that shows the order behind the bill. */
  route?: string
  /** Why a withdrawal was turned down. */
  rejection?: string
  time?: number
}

export interface Bill extends BillNote {
  id: number
  orderId: string
  currency: Currency
  /** Negative for what went out. */
  cents: number
  time: number
}

/** One member's balances, with a bill for every movement. */
export class Account {
  /** The newest first. */
  readonly bills: Bill[] = []
  payPassword: string | undefined
  hasWeChat = true
  private readonly balances = new Map<Currency, number>()
  private wrongTries: number[] = []

  constructor(
    private readonly world: World,
    private readonly nextBillId: () => number,
  ) {}

  balance(currency: Currency): number {
    return this.balances.get(currency) ?? 0
  }

  /** Refuses the request unless the balance covers the amount. */
  require(currency: Currency, cents: number): void {
    const name = isPointKind(currency) ? POINT_KINDS[currency] : '余额'
    if (this.balance(currency) < cents) refuse(400, `${name}不足`)
  }

  credit(currency: Currency, cents: number, note: BillNote): Bill {
    return this.move(currency, wholeCents(cents), note)
  }

  /** Refuses the request, and takes nothing, if the balance is short. */
  debit(currency: Currency, cents: number, note: BillNote): Bill {
    this.require(currency, cents)
    return this.move(currency, -wholeCents(cents), note)
  }

  /** Writes a bill and leaves the balance alone: for money that a provider has moved. */
  record(currency: Currency, cents: number, note: BillNote): Bill {
    const id = this.nextBillId()
    const time = note.time ?? this.world.now
    const bill = { ...note, id, currency, cents, time, orderId: note.orderId ?? tradeNumber('B', time, id) }
    this.bills.unshift(bill)
    return bill
  }

  /** Refuses the request unless the enciphered password is right. An empty one doesn't count as a wrong try. */
  checkPassword(enciphered: unknown): void {
    if (!this.payPassword) refuse(400, '请先设置支付密码')
    const password = decipher(asText(enciphered)) || refuse(400, '请输入支付密码')
    if (!this.tryPassword(password)) {
      refuse(400, `支付密码错误，还可以输入${MAX_WRONG_TRIES - this.wrongTries.length}次`)
    }
  }

  /** Counts wrong tries, and refuses the request after too many. */
  tryPassword(password: string): boolean {
    this.wrongTries = this.wrongTries.filter((time) => this.world.now - time < LOCK_MS)
    if (this.wrongTries.length >= MAX_WRONG_TRIES) refuse(400, '密码错误次数过多，请找回密码或3小时后再试')
    const isRight = password === this.payPassword
    this.wrongTries = isRight ? [] : [...this.wrongTries, this.world.now]
    return isRight
  }

  setPassword(password: string): void {
    this.payPassword = password
    this.wrongTries = []
  }

  private move(currency: Currency, cents: number, note: BillNote): Bill {
    this.balances.set(currency, this.balance(currency) + cents)
    return this.record(currency, cents, note)
  }
}

export function wholeCents(cents: number): number {
  if (!Number.isSafeInteger(cents) || cents < 0) throw new Error(`Not an amount in whole cents: ${cents}`)
  return cents
}

/** "T20250601000042": a prefix, the day and a serial number. */
export function tradeNumber(prefix: string, time: number, serial: number): string {
  return prefix + dateText(time).replaceAll('-', '') + String(serial).padStart(6, '0')
}

class Ledger {
  private readonly accounts = new Map<string, Account>()
  private lastBillId = 0

  constructor(private readonly world: World) {}

  of(uid: string): Account {
    const account = this.accounts.get(uid) ?? this.open(uid)
    this.accounts.set(uid, account)
    return account
  }

  private open(uid: string): Account {
    const { world } = this
    const account = new Account(world, () => ++this.lastBillId)
    const member = members(world).byId(uid)
    if (member?.exp) {
      const time = member.add_time * 1000
      account.credit('score', toCents(member.exp), { type: 'income', info: '社区成长奖励', time })
    }
    const firstRiders = riders(world).all.slice(0, 2)
    if (firstRiders.some(({ userId }) => userId === uid)) {
      account.setPassword(PAY_PASSWORD)
      walletHistory(account, world.now)
    }
    return account
  }
}

/** `ledger(world).of(uid).credit('score', toCents(5), { type: 'income', info: '每日签到' })` */
export const ledger = part((world) => new Ledger(world))
