/*
 * Serves two fixed work orders to the world's first rider and an empty list to other riders. The
 * handler first checks whose orders are asked for, then has the list built afresh for the call and
 * filters it by finished or unfinished status. Contact number, VIN and picture addresses come from
 * the rider, the world and the request's origin, so they agree with the rest of the sandbox.
 */
import { asNumber } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { riders } from '../world/riders'
import { DAY, timeText } from '../world/time'
import { vehicles } from '../world/vehicles'
import { part } from '../world/world'

const DONE_CODES = [30, 40]

/**
 * Order dates count back from this one value instead of the current world.now, so they stay put
 * while the world's clock runs on.
 */
const openedAt = part((world) => world.now)

/** The first rider's work orders, in the customer-service platform's own form. Other riders have none. */
function workOrdersOf({ world, rider, origin }: RiderCall) {
  // Compares object identity, so a copy of the first rider would get an empty list.
  if (rider !== riders(world).all[0]) return []
  const vin = vehicles(world).all[0]?.carVin
  const daysAgo = (days: number) => timeText(openedAt(world) - days * DAY)
  const picture = (name: string) => ({
    fileName: `${name}.jpg`,
    url: `${origin}/sandbox/pictures/${name}.svg`,
  })
  const video = {
    fileName: 'ride.webm',
    url: `${origin}/sandbox/videos/ride-1.webm`,
    cover: picture('scene-dusk-3').url,
  }
  return [
    {
      orderId: 9002,
      orderNo: 'WO20480317',
      orderStatus: 20,
      orderCategory: 'APP问题工单',
      detail: {
        createTime: daysAgo(1),
        text_K7x3_1776325642037: rider.telephone,
        text_SNje_1784008923857: 'Aurora 12',
        text_0zIU_1784008957327: 'Android 15',
        text_FcFl_1776325535162: vin,
        text_T0Ck_1776325726515: '手机升级系统后，靠近车辆要等半分钟蓝牙才连上。',
      },
    },
    {
      orderId: 9001,
      orderNo: 'WO20479852',
      orderStatus: 30,
      orderCategory: '售后工单',
      detail: {
        createTime: daysAgo(12),
        updateTime: daysAgo(9),
        text_OJFp_1774406620466: rider.telephone,
        text_X6qO_1773987118191: vin,
        multi_text_1oLd_1773987330678: '过减速带时车头有异响，低速更明显。',
        accessory_1FBQ_1773987362041: [picture('scene-garage-4'), picture('scene-lake-12'), video],
        multi_text_HfP2_1774058062122: '车主周末方便到店。',
        multi_text_g2vt_1773987725294: '方向柱轴承间隙偏大，已重新调整并试车，异响消失。保修期内不收费。',
        accessory_oW8i_1775625093652: [picture('scene-garage-4')],
      },
    },
  ]
}

export default answers({
  'POST /openApi/afterSalesFeedback/queryHelpioFeedback'(call) {
    // A strict comparison: the id must be the same text as the rider's userId, and a mismatch ends
    // the call before a list is built.
    if (call.data.visitorId !== call.rider.userId) return refuse(403, '无权查看他人的工单')
    const searchType = asNumber(call.data.searchType)
    // A searchType of zero keeps both orders, 2 keeps those with a status in DONE_CODES, and
    // another number keeps the rest. So 2 yields order 9001 (status 30), and 1 yields order 9002
    // (status 20).
    const list = workOrdersOf(call).filter(
      ({ orderStatus }) => !searchType || DONE_CODES.includes(orderStatus) === (searchType === 2),
    )
    return { data: { list } }
  },
})

/**
 * The tap text quotes the opening of order 9001's complaint, so the two must change together.
 */
export const examples: Examples = {
  'pages/baseInfo/workOrder/detail': { from: 'pages/baseInfo/workOrder/index', taps: ['过减速带时'] },
}
