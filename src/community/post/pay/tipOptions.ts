/*
 * Gathers what the tipping popup offers: preset amounts, currencies with their balances, names and
 * units, and payment channels. The settings from `basicConfig` decide which currencies and
 * channels appear, while presets, wallet and points are loaded. Only the presets are stored here,
 * for ten minutes.
 */
import { asList, asNumber, asText, parseJson } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { getTipAmounts } from '@/community/api/posts'
import { getMyScore } from '@/community/api/signIn'
import { type TipChannel, tipPaymentChannels } from '@/community/cashier'
import { capitalized, unitAfter, yuan } from '@/community/core/format'
import { isWeixin } from '@/community/ui/browsers/weixin'
import { loadWallet, tokenBalance } from '@/community/ui/payment/wallet'
import { basicConfig } from '../settings'
import type { Currency } from './model'

/** The last of the presets. */
export const CUSTOM = '自定义'

const PRESETS_KEY = 'tip-amounts'
const PRESETS_TIME_KEY = 'tip-amounts-create-time'
const PRESETS_MAX_AGE_MS = 600_000

export async function loadPresets(): Promise<string[]> {
  const stored = asList(parseJson(asText(webStorage.get(PRESETS_KEY)))).map((preset) => asText(preset))
  // The absolute difference also rejects a stored time more than ten minutes ahead, as after the
  // clock was set back; otherwise such presets would stay until the clock caught up.
  if (
    stored.length &&
    Math.abs(Date.now() - asNumber(webStorage.get(PRESETS_TIME_KEY))) <= PRESETS_MAX_AGE_MS
  )
    return stored
  // `CUSTOM` is stored along with the amounts, so a cached list ends in it just like a fresh one.
  const presets = [...(await getTipAmounts()), CUSTOM]
  webStorage.set(PRESETS_KEY, JSON.stringify(presets))
  webStorage.set(PRESETS_TIME_KEY, Date.now())
  return presets
}

export interface TipKindEntry {
  type: Currency
  /** The balance. Money has none, and neither have the tokens of a wallet that isn't set up. */
  num?: number
}

async function tokenKind(): Promise<TipKindEntry[]> {
  const { summary } = await loadWallet()
  return [{ type: 'token', num: summary && tokenBalance(summary) }]
}

/**
 * The settings identify the kind of points by its name. If no score of the member bears that name,
 * points aren't offered at all, rather than with a balance of zero.
 */
async function pointsKind(): Promise<TipKindEntry[]> {
  const points = (await getMyScore()).find(({ name }) => name === basicConfig().reward_score_type_name)
  return points ? [{ type: 'score', num: points.num }] : []
}

/** What a tip can be given in. */
export async function loadKinds(): Promise<TipKindEntry[]> {
  const offered = basicConfig().reward_type_other
  const cash: TipKindEntry[] = offered.includes('rmb') ? [{ type: 'rmb' }] : []
  // Both balances load side by side, and one failure rejects the whole list. The order stays cash,
  // tokens, points, whichever answers first.
  const others = await Promise.all([
    offered.includes('token') ? tokenKind() : [],
    offered.includes('score') ? pointsKind() : [],
  ])
  return [...cash, ...others.flat()]
}

/** As a heading; `unitOf` is for after an amount. */
export function nameOf(currency: Currency): string {
  const { token_name, reward_score_type_name } = basicConfig()
  const name = { rmb: t('tipping.cash'), token: token_name, score: reward_score_type_name }[currency]
  return capitalized(name)
}

/** What follows an amount; money has its sign before it. */
export function unitOf(currency: Currency, amount: number | string = ''): string {
  const { token_name, reward_score_type_name } = basicConfig()
  return unitAfter(amount, { rmb: '', token: token_name, score: reward_score_type_name }[currency])
}

/** "¥5" or "5 积分". */
export const sumOf = (currency: Currency, amount: number | string): string =>
  currency === 'rmb' ? yuan(amount) : `${amount} ${unitOf(currency, amount)}`

/** Points need no channel. */
export function channelsFor(currency: Currency): TipChannel[] {
  if (currency !== 'rmb') return currency === 'token' ? tipPaymentChannels.getToken() : []
  const { pay_set, wallet_balance_pay } = basicConfig()
  // The services are told apart by position in `pay_set`: WeChat first, Alipay second. A missing
  // entry gives undefined, which counts as off.
  const isOn: Record<string, boolean | undefined> = {
    wechat: pay_set[0]?.status,
    alipay: pay_set[1]?.status,
    balance: wallet_balance_pay,
  }
  // `img` serves as the channel's key here, so a channel whose `img` isn't in `isOn` is dropped.
  return (isWeixin() ? tipPaymentChannels.getH5Weixin() : tipPaymentChannels.getH5Browser()).filter(
    ({ img }) => isOn[img],
  )
}
