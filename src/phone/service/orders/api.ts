import { asRecord, asRecords, type DataRecord, isRecord } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { record, text } from '@/kit/fields'
import type { PageOfRows } from '@/kit/lists'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, pageOf, request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import {
  type OrderWish,
  PAID,
  PAY_METHOD,
  readOrder,
  readProduct,
  type ServiceOrder,
  type ServiceProduct,
  UNPAID,
} from './model'

/** The packages of the connected service for a model. */
export function queryGoodsInfo(carModelId?: string): Promise<ServiceProduct[]> {
  return requestQuietly('POST', BaseUrl.queryGoodsInfo, { carModelId }).then(rowsOf(readProduct))
}

const readSpu = record({ spuName: text, spuDescription: text })

export function querySpu(carModelId: string): Promise<ReturnType<typeof readSpu>> {
  return requestQuietly('POST', BaseUrl.querySpu, { carModelId }).then(dataOf(readSpu))
}

export function queryAttrAndSku(spuId: string): Promise<ServiceProduct[]> {
  return requestQuietly('POST', BaseUrl.queryAttrAndSku, { spuId }).then(
    dataOf(({ skuList }) => asRecords(skuList).map(readProduct)),
  )
}

export async function createOrder(wish: OrderWish): Promise<ServiceOrder> {
  const reply = await requestQuietly('POST', BaseUrl.createOrder, wish, { once: true })
  const order = readOrder(isRecord(reply.data) ? reply.data : { id: reply.data })
  // An earlier try has placed it.
  return !reply.isRepeat || (await isPayable(order)) ? order : createOrder(wish)
}

/** The answer to a new order may tell no more than its id. The list then knows what the rider is about to pay. */
export async function withPrice(order: ServiceOrder): Promise<ServiceOrder> {
  const hasPrice = (order.depositAmount || order.orderAmountTotal) !== undefined
  return hasPrice ? order : ((await findOrder(order.id)) ?? order)
}

/** The order as it is now, or undefined once it is deleted. One page holds more orders than a rider has. */
async function findOrder(orderId: string): Promise<ServiceOrder | undefined> {
  const { rows } = await getOrders({ pageNum: 1, pageSize: 100 })
  return rows.find(({ id }) => id === orderId)
}

/** Whether it has been neither paid nor deleted since. If nobody can tell, paying will. */
export function isPayable({ id }: ServiceOrder): Promise<boolean> {
  return findOrder(id).then(
    (order) => order?.orderStatus === UNPAID,
    () => true,
  )
}

export function getOrders(query: {
  orderSource?: string
  pageNum: number
  pageSize: number
}): Promise<PageOfRows<ServiceOrder>> {
  const visible = { queryFrom: 'APP', deleteAppFlag: '0', ...query }
  return requestQuietly('POST', BaseUrl.orderList, visible).then(pageOf(readOrder))
}

/** Returns the back-end's message, or undefined if that was lost. */
export async function deleteOrder({ id, orderItemId }: ServiceOrder): Promise<string | undefined> {
  const reply = await settle({
    name: `delete-order:${id}`,
    send: () => request({ url: BaseUrl.orderDelete, method: 'POST_FORM', data: { ids: orderItemId } }),
    isDone: async () => !(await findOrder(id)),
    byAnyone: true,
  })
  return reply?.message
}

/** Returns the parameters that WeChat needs to take the payment. */
export async function preparePayment(order: ServiceOrder): Promise<DataRecord> {
  const { data } = await requestQuietly('POST', BaseUrl.orderPay, {
    ...order.raw,
    priceStr: order.priceStr,
    productTitle: t('app.smartService'),
    img: order.skuMainImgUrl,
    payType: PAY_METHOD,
    payTypeChild: PAY_METHOD,
  })
  const prepared = asRecord(data)
  return { package: 'Sign=WXPay', prepayid: prepared.prepayId, partnerid: prepared.partnerId, ...prepared }
}

async function queryPayment(orderId: string): Promise<boolean> {
  const { data } = await request({
    url: BaseUrl.queryOrderWx,
    method: 'POST_FORM',
    data: { orderId, onlyQuery: false },
  })
  return asRecord(data).tradeState === 'SUCCESS'
}

const isPaid = (order?: ServiceOrder): boolean => order?.orderStatus === PAID || !!order?.payTime

/** If the status query is refused, as for a deleted order, the list of orders tells. It may be late with a payment. */
export function isOrderPaid(orderId: string): Promise<boolean> {
  return queryPayment(orderId).catch(async (reason: unknown) => {
    if (isUnanswered(reason)) throw reason
    const order = await findOrder(orderId)
    if (order?.orderStatus === UNPAID) throw reason
    return isPaid(order)
  })
}

/** For an order that can't be paid any more: the list of orders and the status query may each be late with a payment. */
export async function wasPaid(orderId: string): Promise<boolean> {
  return isPaid(await findOrder(orderId)) || isOrderPaid(orderId)
}
