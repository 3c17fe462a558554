import { asNumber } from '@/kit/data'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { goods, type Goods } from '../world/community/goods'
import { goodsRecord } from '../world/community/records'

const goodsRows = (call: Call, found = goods) =>
  rowsOfPage(found, call.data).map((entry) => goodsRecord(entry, call.origin))

/** The cheap goods, which can also be bought with points. */
const forPoints = goods.filter(({ price }) => Number(price) < 150)
const pointsGoods = (entry: Goods, origin: string) => ({
  ...goodsRecord(entry, origin),
  content: `<p>${entry.info}</p>`,
  jifen: Math.round(Number(entry.price) * 10),
  jifen_name: '积分',
  price: '0.00',
})
const pointsGoodsOf = ({ data, origin }: Call) =>
  pointsGoods(forPoints.find(({ id }) => id === Number(data.id)) ?? refuse(400, '商品不存在'), origin)

const counts = { non_payment: 0, need_send_order: 0, wait_order: 0, need_evaluate_order: 0, refund_order: 0 }
const noOrder = () => refuse(400, '订单不存在')

export default answers({
  'POST /shopapi/shop_api/get_column_list': open(() => ({
    data: ['骑行好物', '保养用品'].map((name, place) => ({ id: place + 1, name, type: 2 })),
  })),
  'POST /shopapi/shop_api/get_shop_column_list': open((call) => ({
    data: rowsOfPage(
      forPoints.filter((_, place) => place % 2 === asNumber(call.data.id) % 2),
      call.data,
    ).map((entry) => pointsGoods(entry, call.origin)),
  })),
  'POST /shopapi/shop_api/get_goods_detail': open(pointsGoodsOf),
  'POST /shopapi/auth_api/confirm_order'(call) {
    const { jifen, price, ...entry } = pointsGoodsOf(call)
    const num = Math.max(1, asNumber(call.data.num))
    return { order_id: '', order_key: `K${call.now}`, status: 0, jifen: jifen * num, price, goods: entry }
  },
  'POST /shopapi/auth_api/pay_order': noOrder,
  'POST /shopapi/user_api/order_detail': noOrder,

  'POST /shareapi/user/getUserOrderNum': () => counts,
  'POST /shareapi/goods/product_list': (call) => goodsRows(call),
})
