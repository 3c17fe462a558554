import { t } from '@/kit/text'
import type { ForumJoinOffer, ForumRecord } from '@/community/api/records/forum'
import { yuan } from '@/community/core/format'
import { pointsText } from '@/community/ui/viewer'

export const AGREEMENT_ID = 12
export const PayForumType = { subscription: 1, buyOut: 2 }
export const PriceType = { money: 1, tokens: 2, points: 3 }

/** The `attribute` of a board that only those with the right may visit. */
const RESTRICTED = 2
const PERMANENT = '永久有效'

export type BarAction = 'renew' | 'manage' | 'join' | 'enter' | 'pay'

/** The bottom bar of a board's home page. */
export interface JoinBar {
  price: string
  notes: string[]
  actions: BarAction[]
  /** The price and its notes have a line of their own, above the buttons. */
  isStacked: boolean
}

interface Viewer {
  isModerator: boolean
  /** The site takes payments for boards. */
  canPay: boolean
}

export const isRestricted = ({ attribute }: ForumRecord): boolean => attribute === RESTRICTED

const slashed = (date: string) => date.replaceAll('-', '/')
const priceOf = ({ price, integral_name }: ForumJoinOffer) =>
  integral_name ? pointsText(price, integral_name) : yuan(price)
const onlyIf = <Item>(condition: unknown, item: Item): Item[] => (condition ? [item] : [])

/** When paid joining is open, or "" if it isn't limited to a period. */
export function joiningPeriod(offer?: ForumJoinOffer | null): string {
  if (!offer?.pay_forum_join_time || !offer.pay_forum_join_time_begin) return ''
  return `${slashed(offer.pay_forum_join_time_begin)}-${slashed(offer.pay_forum_join_time_end)}`
}

/** `offer` is null for a board that has none. Returns undefined if there is nothing to show. */
export function joinBar(
  forum: ForumRecord,
  offer: ForumJoinOffer | null,
  viewer: Viewer,
): JoinBar | undefined {
  if (!offer || offer.is_user || offer.is_no_pay) return memberBar(forum, offer, viewer)
  return offer.pay_forum_join_time ? payBar(forum, offer, viewer) : undefined
}

/** For those who need not pay, or have paid. */
function memberBar(
  forum: ForumRecord,
  offer: ForumJoinOffer | null,
  { isModerator, canPay }: Viewer,
): JoinBar | undefined {
  const isMember = forum.is_member || offer?.is_user
  const expires = offer !== null && offer.period_of_validity !== PERMANENT && !offer.is_no_pay
  const isFree = (!forum.pay_forum_open && !isRestricted(forum)) || offer?.is_no_pay
  const actions = [
    ...onlyIf<BarAction>(expires && canPay, 'renew'),
    ...onlyIf<BarAction>(isModerator, 'manage'),
    ...onlyIf<BarAction>(!isModerator && !isMember && isFree, 'join'),
    ...onlyIf<BarAction>(isMember, 'enter'),
  ]
  if (!actions.length) return undefined
  if (!expires || isModerator) return { price: '', notes: [], actions, isStacked: false }
  return {
    price: priceOf(offer),
    notes: [t('boardHome.expires', { date: slashed(offer.period_of_validity) })],
    actions,
    isStacked: true,
  }
}

function payBar(forum: ForumRecord, offer: ForumJoinOffer, { isModerator, canPay }: Viewer): JoinBar {
  const isSubscription = offer.pay_forum_type === PayForumType.subscription
  const date = slashed(offer.period_of_validity.split('至')[1] ?? '')
  const period = !isSubscription && forum.pay_forum_type === PayForumType.buyOut ? joiningPeriod(offer) : ''
  return {
    price: priceOf(offer),
    notes: [
      ...onlyIf(date, t('boardHome.validUntil', { date })),
      ...onlyIf(period, t('boardHome.opens', { period })),
    ],
    actions: isSubscription && isModerator ? ['manage'] : onlyIf(canPay, 'pay'),
    isStacked: Boolean(period),
  }
}
