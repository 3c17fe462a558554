/*
 * Lets a rider redeem a card number for a membership or points, and lists what that rider has
 * redeemed. Both routes share the world's exchange list: redeeming runs the card's grant and puts
 * an entry at the front, and the record route filters that list by rider before paging.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { ledger, toCents } from '../world/community/ledger'
import { extendMembership } from '../world/community/memberships'
import { timeText } from '../world/time'
import { part, type World } from '../world/world'

/**
 * The goods text is only the wording shown to the rider, while grant does the actual giving, so
 * the two must change together.
 */
interface Card {
  number: string
  name: string
  goods: string
  grant(world: World, uid: string): void
}

const cards: Card[] = [
  {
    number: 'VIP030',
    name: '购车礼卡',
    goods: '30 天会员',
    grant: (world, uid) => extendMembership(world, uid, { name: '月度会员', days: 30 }),
  },
  {
    number: '202612',
    name: '车友年会签到纪念卡',
    goods: '500 积分',
    grant: (world, uid) =>
      ledger(world).of(uid).credit('score', toCents(500), { type: 'income', info: '卡号兑换' }),
  },
]

/** The newest first. */
const exchanges = part((): { card: Card; uid: string; time: number }[] => [])

function exchange(world: World, uid: string, number: string): Card {
  if (!/^\w{6}$/.test(number)) refuse(400, '请输入 6 位卡号')
  const card = cards.find((entry) => entry.number === number) ?? refuse(400, '卡号不存在')
  // A card counts as used once anyone in this world has redeemed it, since uid is not compared.
  // The check comes before the grant, so a refused number gives nothing.
  if (exchanges(world).some((entry) => entry.card === card)) refuse(400, '该卡号已被使用')
  card.grant(world, uid)
  exchanges(world).unshift({ card, uid, time: world.now })
  return card
}

export default answers({
  'GET /agapi/com/conversion_secret_key': ({ world, rider, data }) =>
    `兑换成功，已获得${exchange(world, rider.userId, asText(data.secret_key_num)).goods}`,
  'GET /agapi/com/conversion_secret_key_record': ({ world, rider, data }) =>
    rowsOfPage(
      exchanges(world).filter(({ uid }) => uid === rider.userId),
      data,
    ).map(({ card, time }) => ({
      conversion_goods_name: card.goods,
      secret_key_name: card.name,
      secret_key_number: card.number,
      conversion_time: timeText(time),
    })),
})

export const examples: Examples = {
  'packageB/rcard/record': {
    prepare: ({ world, rider }) => cards.forEach(({ number }) => exchange(world, rider.userId, number)),
  },
}
