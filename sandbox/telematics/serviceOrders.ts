/*
 * Sells service packages and vehicle deposits: it lists the products for a model, takes orders and
 * answers the payment requests. A product with days is a package and one without is a deposit,
 * which decides the notice, the order's name and source, and whether a vehicle is needed. Orders
 * sit in one list of the world, newest first, and are found through ownOrders. Paying hands out a
 * prepay id, while paidAt is only read here to tell whether an order is paid.
 */
import { randomUUID } from 'node:crypto'
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse, reply, type RiderCall } from '../frame'
import { page } from '../paging'
import { type Model, model } from '../world/models'
import {
  packagesFor,
  type Product,
  products,
  type ServiceOrder,
  serviceOrders,
  variantsOf,
} from '../world/serviceOrders'
import { dateText, timeText } from '../world/time'
import { ownVehicle } from './vehicles'

const SERVICE_NOTICE =
  '1. 套餐支付后立即生效，未到期的天数自动顺延。\n2. 服务与车架号绑定，车辆过户后随车转移。\n3. 虚拟服务一经开通，不支持退款。'
const DEPOSIT_NOTICE = '支付订金后，门店会在一个工作日内与您联系。订金可抵车款，提车前可随时退还。'

/**
 * The third entry serves both as the attribute's id and as part of the picture's file name, so it
 * must be unique and have a picture.
 */
const FEATURES: [name: string, text: string, emoji: string][] = [
  ['实时定位', '随时查看爱车位置与车况', 'round-pushpin'],
  ['异动报警', '震动、断电、驶出围栏即刻提醒', 'bell'],
  ['骑行记录', '自动记录轨迹、里程与速度', 'world-map'],
  ['远程升级', '新固件直接推送到车', 'rocket'],
]

const knownModel = (id: unknown): Model => model(id) ?? refuse(500, '商品不存在')

/**
 * Deleted orders stay in the list but are hidden here, so they can't be paid, queried or deleted
 * again through ownOrder.
 */
const ownOrders = ({ world, rider }: RiderCall): ServiceOrder[] =>
  serviceOrders(world).filter(({ userId, isDeleted }) => userId === rider.userId && !isDeleted)

const ownOrder = (call: RiderCall, id: unknown): ServiceOrder =>
  ownOrders(call).find((order) => order.id === asText(id)) ?? refuse(500, '订单不存在')

/**
 * Amounts are kept in cents and leave in yuan: 9900 becomes the text '99' as the sales price, but
 * a plain number as the deposit.
 */
const productRecord = ({ id, name, paint, priceCents, depositCents, days }: Product, origin: string) => ({
  id,
  skuName: name,
  skuMainImgUrl: `${origin}/sandbox/pictures/motorcycle-${paint}.svg`,
  salesPriceStr: String(priceCents / 100),
  depositAmount: depositCents / 100,
  spuDescription: days ? SERVICE_NOTICE : DEPOSIT_NOTICE,
})

/**
 * The product's fields are spread first so that the order's id and name replace them; in the other
 * order the client would get the product's id. The order number is the date without dashes
 * followed by the id padded to six digits, such as 000007 for id 7. Payment fields stay undefined
 * until paidAt is set.
 */
function orderRecord({ id, product, carVin, time, paidAt }: ServiceOrder, origin: string) {
  return {
    ...productRecord(product, origin),
    skuName: product.days ? product.name : '订金',
    id,
    orderItemId: id,
    innerOrderNo: dateText(time).replaceAll('-', '') + id.padStart(6, '0'),
    orderStatus: paidAt ? 1 : 0,
    orderSource: product.days ? 2 : 1,
    carVin,
    carModelId: product.model.modelId,
    carModelName: product.model.modelName,
    spuId: product.model.modelId,
    orderAmountTotal: product.priceCents / 100,
    createTime: timeText(time),
    orderTime: timeText(time),
    payTime: paidAt && timeText(paidAt),
    payTypeDesc: paidAt && '微信支付',
  }
}

export default answers({
  'POST /openApi/goodsSku/queryGoodsSkuListByCarModelId'({ data, origin }) {
    const attrList = FEATURES.map(([attributeName, attributeValue, emoji]) => {
      const icon = `${origin}/sandbox/pictures/portrait-${emoji}.svg`
      return {
        id: emoji,
        attributeName,
        attributeValue,
        icon_url_theme_light: icon,
        icon_url_theme_dark: icon,
      }
    })
    return packagesFor(knownModel(data.carModelId)).map((product) => ({
      ...productRecord(product, origin),
      attrList,
    }))
  },
  'POST /openApi/goodsSpu/querySpuByCarModelId': ({ data }) => ({
    spuName: knownModel(data.carModelId).modelName,
    spuDescription: DEPOSIT_NOTICE,
  }),
  'POST /openApi/goodsSku/queryAttrListAndSkuListBySpuId': ({ data, origin }) => ({
    skuList: variantsOf(knownModel(data.spuId)).map((product) => productRecord(product, origin)),
  }),

  'POST /openApi/orderHeader/saveForDepositAmount'(call) {
    const { data, world, rider, now, origin } = call
    const product = products.find(({ id }) => id === data.skuId) ?? refuse(500, '商品不存在')
    // Only a package is tied to a vehicle, which must be the rider's own. A deposit is for a
    // vehicle still to be bought, so it skips that check and stores an empty text.
    const carVin = product.days ? ownVehicle(call, data.carVin).carVin : ''
    // The count plus one is a new id only because deleted orders are marked and never taken out of
    // the list.
    const order = {
      id: String(serviceOrders(world).length + 1),
      userId: rider.userId,
      product,
      carVin,
      time: now,
    }
    serviceOrders(world).unshift(order)
    return orderRecord(order, origin)
  },
  'POST /openApi/orderHeader/list'(call) {
    // Source 2 selects packages and 1 deposits; without a source all orders are listed. The filter
    // runs before paging, so the pages count matching orders only.
    const source = asNumber(call.data.orderSource)
    const rows = ownOrders(call)
      .map((order) => orderRecord(order, call.origin))
      .filter(({ orderSource }) => !source || orderSource === source)
    return page(rows, call.data)
  },
  'POST /openApi/orderItem/delete'(call) {
    ownOrder(call, call.data.ids).isDeleted = true
    return reply({ code: 200, message: '删除成功' })
  },

  'POST /openApi/orderHeader/payForDepositAmount'(call) {
    const order = ownOrder(call, call.data.id)
    // A paid order is refused before its prepay id could be replaced. For an unpaid one, each
    // further attempt overwrites the id of the last.
    if (order.paidAt) return refuse(500, '该订单无需支付')
    order.prepayId = `wx${randomUUID()}`
    // The time goes out as text in whole seconds, while now is in milliseconds.
    return {
      prepayId: order.prepayId,
      partnerId: '1900000109',
      timeStamp: String(Math.floor(call.now / 1000)),
    }
  },
  'POST /openApi/orderHeader/queryOrderWx': (call) => ({
    tradeState: ownOrder(call, call.data.orderId).paidAt ? 'SUCCESS' : 'NOTPAY',
  }),
})

export const examples: Examples = {
  'pages/baseInfo/smartService/smartService': [
    {},
    { name: 'paying', taps: ['app.buyNow'] },
    { name: 'no vehicle', situations: ['no vehicle'] },
  ],
  'pages/baseInfo/smartService/orderDetail': {
    from: 'pages/baseInfo/smartService/userOrder',
    taps: ['¥99.00'],
  },
  'pages/home/servePage/reverse': { messages: { setData: { spuId: '5001', modelId: '5001' } } },
}
