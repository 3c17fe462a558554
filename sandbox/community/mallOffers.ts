/*
 * Presents flash sales and group buys, with countdowns worked out from the time of the call. Both
 * kinds of detail page start from the ordinary product record and add or rename what the offer
 * needs. All handlers are open to guests, so whatever concerns the rider's own part in a team must
 * cope with there being none. Nothing in the world is changed here.
 */
import type { Examples } from '../examples'
import { answers, type Call, open } from '../frame'
import { rowsOfPage } from '../paging'
import {
  currentSession,
  type FlashSale,
  flashSaleOf,
  flashSales,
  type GroupBuy,
  groupBuyOf,
  groupBuys,
  type Team,
  teamOf,
  teams,
  teamState,
} from '../world/community/mall/offers'
import { ordersOf } from '../world/community/mall/orders'
import { offerCard, productDetail } from '../world/community/mall/productRecords'
import { members } from '../world/community/members'
import { timeText } from '../world/time'

const TEAM_STATES = { full: 1, lapsed: 2, running: 3 }

/**
 * Rounds up, so 1,500 ms left shows as 2 and the count reaches 0 only when the time has come. A
 * time already past gives 0 rather than a negative number.
 */
const secondsUntil = (time: number, now: number) => Math.max(0, Math.ceil((time - now) / 1000))

/** `state` 0 to come, 1 running, 2 over; the seconds count down to its next change. */
const timing = ({ start, end }: FlashSale, now: number) => ({
  state: now < start ? 0 : now < end ? 1 : 2,
  seconds_left: secondsUntil(now < start ? start : end, now),
})

const groupCard = (offer: GroupBuy, origin: string) => ({ ...offerCard(offer, origin), people: offer.people })

function teamRecord(team: Team, { world, origin, now, rider }: Call) {
  const { id, offer, uids, end } = team
  // Finds the rider's own order for this very team, and only if it has a payment. For a guest or
  // an outsider `current_pink_order` stays undefined.
  const ownOrder =
    rider && ordersOf(world, rider.userId).find(({ details, payment }) => details.team === team && payment)
  // `count` is the number of places still free: an offer for 3 people with 2 in the team gives 1.
  // A uid without a member is missing from `members` but still takes up a place.
  return {
    id,
    state: TEAM_STATES[teamState(team, now)],
    seconds_left: secondsUntil(end, now),
    count: offer.people - uids.length,
    userBool: Number(uids.includes(rider?.userId ?? '')),
    current_pink_order: ownOrder?.id,
    productData: groupCard(offer, origin),
    members: uids
      .flatMap((uid) => members(world).byId(uid) ?? [])
      .map(({ uid, nickname, avatar }) => ({ id: uid, nickname, avatar: new URL(avatar, origin).href })),
  }
}

export default answers({
  'GET /ebapi/seckill_api/seckill_list': open(({ world, origin, now }) =>
    [-1, 0, 1].flatMap((step) => {
      // Takes the previous, current and next session in turn. The first sale stands for its whole
      // session in the start time and countdown, and a session without sales is left out.
      const sales = flashSales(world, currentSession(world) + step)
      const list = sales.map((sale) => offerCard(sale, origin))
      return sales[0] ? { time: timeText(sales[0].start).slice(11, 16), ...timing(sales[0], now), list } : []
    }),
  ),
  'GET /ebapi/seckill_api/seckill_detail': open((call) => {
    const sale = flashSaleOf(call.world, call.data.id)
    // Pulls out the fields that the flash sale page expects under other names, so that `detail` no
    // longer carries the old ones. The timing is spread last and would win over product fields of
    // the same name.
    const { store_name, slider_image, fsales, cart_limit, ...detail } = productDetail(
      sale.product,
      call,
      sale,
    )
    return {
      ...detail,
      title: store_name,
      images: slider_image,
      sales: fsales,
      num: cart_limit,
      ...timing(sale, call.now),
    }
  }),

  'GET /ebapi/pink_api/get_combination_list': open(({ world, origin, data }) =>
    rowsOfPage(groupBuys(world), data).map((offer) => groupCard(offer, origin)),
  ),
  'GET /ebapi/pink_api/combination_detail': open((call) => {
    const offer = groupBuyOf(call.world, call.data.id)
    // Only teams of this same offer that can still be joined are shown; full and lapsed ones are
    // left out.
    const running = teams(call.world).filter(
      (team) => team.offer === offer && teamState(team, call.now) === 'running',
    )
    return {
      ...productDetail(offer.product, call, offer),
      people: offer.people,
      teams: running.map((team) => teamRecord(team, call)),
    }
  }),
  'GET /ebapi/pink_api/get_pink': open((call) => {
    const team = teamOf(call.world, call.data.id)
    // Leaves out the offer this team is buying and suggests up to three others.
    const others = groupBuys(call.world).filter((offer) => offer !== team.offer)
    return {
      ...teamRecord(team, call),
      hotList: others.slice(0, 3).map((offer) => groupCard(offer, call.origin)),
    }
  }),
})

/**
 * The lapsed example moves the end of team 1 to the present moment, so no seconds remain.
 */
export const examples: Examples = {
  'packageB/seckill/product': { query: { id: 11 } },
  'packageB/group/detail': { query: { id: 2 } },
  'packageB/group/orderDetail': [
    { query: { id: 4 } },
    { name: 'lapsed', query: { id: 1 }, prepare: ({ world }) => void (teamOf(world, 1).end = world.now) },
  ],
}
