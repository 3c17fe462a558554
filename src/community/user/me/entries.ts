/*
 * Describes the links of the member's own tab as data: tools, orders and columns, each with an
 * icon, a target page and what to hand over to it. The tools depend on the site's settings and the
 * viewer's rights, the order entries on the counts loaded, and the column entries are fixed.
 * Nothing here navigates; navTo in useMe acts on an entry when it is chosen. A helper for avatar
 * addresses stands at the end.
 */
import type { Component } from 'vue'
import IconRefunds from '~icons/ph/arrow-u-up-left'
import IconWebhooks from '~icons/ph/bell'
import IconCollected from '~icons/ph/bookmark-simple'
import IconBought from '~icons/ph/books'
import IconReview from '~icons/ph/chat-circle-dots'
import IconModeration from '~icons/ph/clipboard-text'
import IconPoints from '~icons/ph/coins'
import IconPay from '~icons/ph/credit-card'
import IconEvents from '~icons/ph/flag-pennant'
import IconHistory from '~icons/ph/footprints'
import IconSettings from '~icons/ph/gear-six'
import IconPointsShop from '~icons/ph/gift'
import IconContact from '~icons/ph/headset'
import IconFavourites from '~icons/ph/heart'
import IconAddresses from '~icons/ph/map-pin'
import IconPromotion from '~icons/ph/megaphone-simple'
import IconShip from '~icons/ph/package'
import IconOrders from '~icons/ph/receipt'
import IconCheckIn from '~icons/ph/scan'
import IconCertification from '~icons/ph/seal-check'
import IconCoupons from '~icons/ph/seal-percent'
import IconRedeem from '~icons/ph/ticket'
import IconReceive from '~icons/ph/truck'
import IconInvite from '~icons/ph/user-plus'
import IconWallet from '~icons/ph/wallet'
import type { QueryValues } from '@/kit/pageUrl'
import type { OrderCounts } from '@/community/api/shop'
import type { SubRoute } from '@/community/core/routes'
import type { InitConfig } from '@/community/store'

export interface Entry {
  /** The last part of its label's text key. */
  name: string
  icon: Component
  target: SubRoute
  /**
   * Travels in the page's address, unlike state.
   */
  query?: QueryValues
  /** Handed to a column page through storage. */
  state?: number
  /**
   * Stays undefined until the order counts are there.
   */
  badge?: number
  /**
   * Left out, the entry sends a guest to the login instead of its target.
   */
  isOpenToGuests?: boolean
}

/**
 * Both may be missing while their requests are under way, and the tool concerned is then left out.
 */
export interface ToolRights {
  isCertificationOpen?: boolean
  isModerator?: boolean
}

/**
 * The optional members are spread last, so they would win over the three given before them.
 */
const entry = (name: string, icon: Component, target: SubRoute, more?: Partial<Entry>): Entry => ({
  name,
  icon,
  target,
  ...more,
})

/**
 * Shared with navTo, which recognises the promotion entry by this very path and checks the
 * member's standing before opening it.
 */
export const PROMOTION = '/packageB/promotion-center/index'

/** The tools that the site has switched on. */
export function toolEntries(config: InitConfig, { isCertificationOpen, isModerator }: ToolRights): Entry[] {
  const has = (feature: string) => config.open_list.includes(feature)
  // Events need both the feature in open_list and their own switch. The check-in tool builds on
  // this and needs is_check as well.
  const hasEvents = has('event') && config.event
  // The order here is the order of the result. A condition that fails leaves a falsy value in the
  // array, which the flatMap at the end replaces with an empty list, so only entries remain.
  return [
    entry('wallet', IconWallet, '/packageB/wallet/wallet', { isOpenToGuests: true }),
    entry('addresses', IconAddresses, '/packageB/address/address'),
    hasEvents && entry('events', IconEvents, '/packageC/activity/my_activity'),
    hasEvents && config.is_check && entry('checkIn', IconCheckIn, '/packageC/activity/verification_activity'),
    has('secret_key') && entry('redeem', IconRedeem, '/packageB/rcard/exchange'),
    entry('points', IconPoints, '/user/sign-in/sign-in'),
    has('user_invite_rewards') &&
      config.invite_open &&
      entry('invite', IconInvite, '/packageB/promotion-center/reward-friend'),
    (has('knowledge_distribution') || has('ebapi_distribution')) &&
      entry('promotion', IconPromotion, PROMOTION),
    has('shop') && config.shop && entry('pointsShop', IconPointsShop, '/packageC/points/index'),
    isCertificationOpen &&
      has('attestation') &&
      entry('certification', IconCertification, '/packageC/renzheng/index'),
    config.webhook_power && entry('webhooks', IconWebhooks, '/user/webhook/list'),
    isModerator && entry('moderation', IconModeration, '/user/admin/mine'),
    entry('contact', IconContact, '/packageA/set/contact'),
    entry('settings', IconSettings, '/packageA/set/set', { isOpenToGuests: true }),
  ].flatMap((offered) => offered || [])
}

export const allOrders = entry('orders', IconOrders, '/packageB/order/order')

/**
 * Works without counts too: the entries are the same, just without badges.
 */
export function orderEntries(counts?: OrderCounts): Entry[] {
  // The name serves as the text key and as the key of the count. With a non_payment count of 2,
  // the first entry opens the orders page with state 1 and shows the badge 2.
  const orders = (name: keyof OrderCounts, icon: Component, state: number) =>
    entry(name, icon, allOrders.target, { query: { state }, badge: counts?.[name] })
  return [
    orders('non_payment', IconPay, 1),
    orders('need_send_order', IconShip, 2),
    orders('wait_order', IconReceive, 3),
    orders('need_evaluate_order', IconReview, 4),
    entry('refund_order', IconRefunds, '/packageB/order/returnList', { badge: counts?.refund_order }),
    entry('favourites', IconFavourites, '/packageB/favorite/favorite'),
    entry('history', IconHistory, '/packageB/history/history'),
  ]
}

/**
 * A state of 0 is a real value, so whoever reads it has to compare with undefined instead of
 * testing for truth.
 */
export const columnEntries = [
  entry('bought', IconBought, '/packageC/bookShelf/myBuy'),
  entry('collected', IconCollected, '/packageC/bookShelf/myCollect', { state: 1 }),
  entry('coupons', IconCoupons, '/packageC/coupon-page/mycoupon', { state: 2 }),
  entry('columnOrders', IconOrders, '/packageC/columnsOrder/order', { state: 0 }),
]

/** A small copy of the member's picture, or of the site's default; "" if there is neither. */
export function srcAvatar(avatar: string, defaultAvatar: string): string {
  // Only an address that contains "256x256" changes; others are returned as they are.
  if (avatar) return avatar.replaceAll('256x256', '62x62')
  // Any query the default has is cut off first: "a.png?v=1" becomes
  // "a.png?imageMogr2/crop/62x62/gravity/center". An empty default stays empty.
  return defaultAvatar && `${defaultAvatar.split('?')[0]}?imageMogr2/crop/62x62/gravity/center`
}
