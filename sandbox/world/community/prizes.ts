import { asText, type DataRecord } from '@/kit/data'
import { refuse } from '../../frame'
import { HOUR, MINUTE, timeText } from '../time'
import { part, type World } from '../world'
import { goods } from './goods'
import { goodsRecord } from './records'

// What a blind box or a treasure hunt yields, from the claim to the doorstep.

export interface Prize {
  /** Of the mall's goods. A course has none: its winner chooses one. */
  goodsId?: number
  claim?: { time: number; name: string; phone: string; address: string; remark: string; parcel: string }
  course?: { id: number; time: number }
  isReceived?: boolean
}

const DISPATCH_AFTER_MS = MINUTE

/** The time of dispatch, by tracking number. */
const parcels = part(() => new Map<string, number>())

export function goodsInfo(id: number | undefined, origin: string) {
  const found = goods.find((entry) => entry.id === id)
  if (!found) {
    const logo = `${origin}/sandbox/pictures/goods-books.svg`
    return { type: 1, title: '学堂课程任选一门', logo, price: '99.00', content: '领取时从付费课程里挑一门。' }
  }
  const { image, store_name, price, info } = goodsRecord(found, origin)
  return {
    type: 0,
    product_id: id,
    title: store_name,
    logo: image,
    price,
    content: `${info}\n领取后包邮发出。`,
  }
}

/** 4 awaits the claim, 3 dispatch, 2 receipt; 1 is finished. */
export function statusOf({ claim, course, isReceived }: Prize, now: number): number {
  if (course || isReceived) return 1
  if (!claim) return 4
  return now < claim.time + DISPATCH_AFTER_MS ? 3 : 2
}

export function claimGoods(prize: Prize, data: DataRecord, world: World, time = world.now): void {
  if (prize.claim) refuse(400, '奖品已领取')
  if (!prize.goodsId) refuse(400, '该奖品不是实物商品')
  const required = (field: string) => asText(data[field]).trim() || refuse(400, '请选择收货地址')
  const parcel = `SD${1_480_027_310 + parcels(world).size}`
  const receiver = { name: required('real_name'), phone: required('phone'), address: required('address') }
  prize.claim = { ...receiver, remark: asText(data.remark), time, parcel }
  parcels(world).set(parcel, time + DISPATCH_AFTER_MS)
}

export const SAMPLE_RECEIVER = {
  real_name: '陈风',
  phone: '13800000001',
  address: '浙江省 杭州市 西湖区 文三路 128 号',
}

export function receive(prize: Prize, now: number): void {
  if (statusOf(prize, now) !== 2) refuse(400, '该订单无法确认收货')
  prize.isReceived = true
}

export function deliveryRecord(prize: Prize, now: number) {
  const { claim, course, goodsId } = prize
  const claimedAt = claim?.time ?? course?.time
  const order_status = statusOf(prize, now)
  const parcel = claim &&
    order_status !== 3 && {
      delivery_type: 'express',
      delivery_time_show: timeText(claim.time + DISPATCH_AFTER_MS),
      delivery_name: '速达快递',
      delivery_id: claim.parcel,
      ShipperCode: 'SD',
      order_sn: claim.parcel,
    }
  return {
    order_status,
    goods_type: goodsId ? 0 : 1,
    check_time_show: claimedAt ? timeText(claimedAt) : '',
    user_name: claim?.name,
    user_phone: claim?.phone,
    user_address: claim?.address,
    ...parcel,
  }
}

const STATIONS: [hours: number, text: string][] = [
  [0, '杭州仓已揽收'],
  [5, '快件已到达杭州转运中心'],
  [19, '快件已到达派送网点'],
  [23, '快递员正在派送，请保持电话畅通'],
]

/** The steps that a prize's parcel has taken so far. */
export function tracesOf(world: World, parcel: unknown) {
  const sentAt = parcels(world).get(asText(parcel)) ?? Infinity
  return STATIONS.filter(([hours]) => sentAt + hours * HOUR <= world.now).map(([hours, AcceptStation]) => ({
    AcceptTime: timeText(sentAt + hours * HOUR),
    AcceptStation,
  }))
}
