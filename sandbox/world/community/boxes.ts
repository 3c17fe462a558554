import { refuse } from '../../frame'
import { riders } from '../riders'
import { DAY, HOUR } from '../time'
import { part, type World } from '../world'
import { type Member, members } from './members'
import { claimGoods, type Prize, SAMPLE_RECEIVER } from './prizes'

export const boxCategories = [
  { id: 1, title: '骑行装备' },
  { id: 2, title: '保养工具' },
  { id: 3, title: '摩旅露营' },
]

/** [goods, stock]. Every piece in stock is as likely as any other; a course has no goods. */
type Slot = [goodsId: number | undefined, stock: number]

/** [title, category, yuan, reward for sharing, slots] */
// prettier-ignore
const plans: [string, number, number, number, Slot[]][] = [
  ['通勤装备盒', 1, 39, 3, [[1001, 2], [1002, 12], [1020, 30], [1005, 90], [1033, 120]]],
  ['周末修车盒', 2, 59, 0, [[1028, 5], [1029, 14], [1025, 60], [1010, 80], [undefined, 20]]],
  ['远方摩旅盒', 3, 99, 8, [[1030, 4], [1012, 10], [1013, 40], [1015, 60], [1014, 70]]],
  ['车友会周边盒', 1, 19.9, 0, [[1032, 8], [1031, 40], [1034, 150]]],
]

export const boxes = part(() =>
  plans.map(([title, category, price, reward, slots], place) => ({
    id: 71 + place,
    title,
    category,
    price,
    reward,
    slots: slots.map(([goodsId, stock]) => ({ goodsId, stock })),
  })),
)
export type Box = ReturnType<typeof boxes>[number]

/** A box that was paid for and opened. */
export interface Draw {
  orderId: string
  box: Box
  member: Member
  time: number
  payWay: string
  prize: Prize
}

const luck = part((world) => world.random('boxes'))

export const stockOf = ({ slots }: Box): number => slots.reduce((sum, { stock }) => sum + stock, 0)

/** Takes one piece out of the box's stock. */
export function drawPrize(world: World, box: Box): Prize {
  let piece = Math.floor(luck(world).next() * stockOf(box))
  const slot = box.slots.find(({ stock }) => (piece -= stock) < 0) ?? refuse(400, '该盲盒已售罄')
  slot.stock--
  return { goodsId: slot.goodsId }
}

/** The first rider's boxes: goods to claim, a course to claim, and a parcel on its way. */
export const SAMPLE_DRAWS = { goods: 'X900001', course: 'X900002', shipped: 'X900003' }

/** The newest first. */
export const draws = part((world): Draw[] => {
  const everybody = members(world).all
  const [commuter, workshop] = boxes(world)
  const [rider] = everybody
  if (!commuter || !workshop || !rider) return []

  const others = everybody
    .slice(riders(world).all.length)
    .slice(0, 16)
    .map((member, place) => {
      const box = luck(world).pick(boxes(world))
      return {
        orderId: `X8000${10 + place}`,
        box,
        member,
        time: world.now - (place + 1) * HOUR,
        prize: drawPrize(world, box),
      }
    })
  const shipped = { goodsId: 1002 }
  claimGoods(shipped, SAMPLE_RECEIVER, world, world.now - DAY)
  const own = [
    { orderId: SAMPLE_DRAWS.goods, box: commuter, prize: { goodsId: 1020 } },
    { orderId: SAMPLE_DRAWS.course, box: workshop, prize: {} },
    { orderId: SAMPLE_DRAWS.shipped, box: commuter, prize: shipped },
  ].map((draw, place) => ({ ...draw, member: rider, time: world.now - (place + 1) * DAY }))
  return [...others, ...own].map((draw) => ({ ...draw, payWay: '微信支付' }))
})
