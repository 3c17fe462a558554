/*
 * Takes a prize through claim, dispatch and receipt without storing its stage: `statusOf` works it
 * out from the fields that are set and the time. `claimGoods` fills in the claim, the clock alone
 * then moves it on to dispatch, and `receive` ends it. `goodsInfo` and `deliveryRecord` describe
 * the prize and its delivery for display.
 */
import { asText, type DataRecord } from '@/kit/data'
import { refuse } from '../../frame'
import { MINUTE, timeText } from '../time'
import type { World } from '../world'
import { goods } from './goods'
import { CARRIER, sendParcel } from './parcels'
import { goodsRecord } from './records'

// What a blind box or a treasure hunt yields, from the claim to the doorstep.

export interface Prize {
  /** Of the mall's goods. A course has none: its winner chooses one. */
  goodsId?: number
  /**
   * `parcel` is the parcel's id, and the time of dispatch is derived from `time`.
   */
  claim?: { time: number; name: string; phone: string; address: string; remark: string; parcel: string }
  course?: { id: number; time: number }
  isReceived?: boolean
}

const DISPATCH_AFTER_MS = MINUTE

/**
 * An id that is missing or unknown to the mall gives the course entry.
 */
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
    content: `${info}\n领取后<b>包邮</b>发出。`,
  }
}

/** 4 awaits the claim, 3 dispatch, 2 receipt; 1 is finished. */
function statusOf({ claim, course, isReceived }: Prize, now: number): number {
  // Must come before the check for a claim: a prize settled with a course has none and would seem
  // to await one. Goods claimed at 10:00 are at 3 until 10:01, then at 2.
  if (course || isReceived) return 1
  if (!claim) return 4
  return now < claim.time + DISPATCH_AFTER_MS ? 3 : 2
}

export function claimGoods(prize: Prize, data: DataRecord, world: World, time = world.now): void {
  if (prize.claim) refuse(400, '奖品已领取')
  if (!prize.goodsId) refuse(400, '该奖品不是实物商品')
  // All three fields are checked before the parcel is created, so a refused claim leaves no parcel
  // behind and the prize can still be claimed. Blanks alone count as missing.
  const required = (field: string) => asText(data[field]).trim() || refuse(400, '请选择收货地址')
  const receiver = { name: required('real_name'), phone: required('phone'), address: required('address') }
  const parcel = sendParcel(world, time + DISPATCH_AFTER_MS).id
  prize.claim = { ...receiver, remark: asText(data.remark), time, parcel }
}

export const SAMPLE_RECEIVER = {
  real_name: '林远',
  phone: '13800000001',
  address: '浙江省 杭州市 西湖区 文三路 128 号',
}

export function receive(prize: Prize, now: number): void {
  // Refuses a prize that is unclaimed, not yet dispatched or already finished, so a second receipt
  // fails too.
  if (statusOf(prize, now) !== 2) refuse(400, '该订单无法确认收货')
  prize.isReceived = true
}

export function deliveryRecord(prize: Prize, now: number) {
  const { claim, course, goodsId } = prize
  const claimedAt = claim?.time ?? course?.time
  const order_status = statusOf(prize, now)
  // Undefined without a claim and false before dispatch; spreading either adds no fields, so the
  // parcel's number stays hidden until it is sent.
  const parcel = claim &&
    order_status !== 3 && {
      delivery_type: 'express',
      delivery_time_show: timeText(claim.time + DISPATCH_AFTER_MS).slice(0, 16),
      ...CARRIER,
      delivery_id: claim.parcel,
      order_sn: claim.parcel,
    }
  return {
    order_status,
    goods_type: goodsId ? 0 : 1,
    check_time_show: claimedAt ? timeText(claimedAt).slice(0, 16) : '',
    user_name: claim?.name,
    user_phone: claim?.phone,
    user_address: claim?.address,
    ...parcel,
  }
}
