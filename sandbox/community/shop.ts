import { asNumber } from '@/kit/data'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { columns, goods, type Goods } from '../world/community/goods'
import { columnRecord, goodsRecord } from '../world/community/records'

const goodsRows = (call: Call, found = goods) =>
  rowsOfPage(found, call.data).map((entry) => goodsRecord(entry, call.origin))
const columnRows = (call: Call, found = columns) =>
  rowsOfPage(found, call.data).map((entry) => columnRecord(entry, call.origin))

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

/** The sections of the knowledge tab, by kind of column; the first one shows all kinds. */
const sections = ['精选', '图文', '音频', '视频']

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

  'POST /ebapi/user_api/get_favorite': () => [],
  'POST /ebapi/auth_api/set_cart': ({ data }) => ({
    cartId: goods.some(({ id }) => id === Number(data.id)) ? String(data.id) : refuse(400, '商品不存在'),
  }),
  'POST /ebapi/user_api/get_order_num': () => counts,
  'POST /shareapi/user/getUserOrderNum': () => counts,
  'POST /shareapi/goods/product_list': (call) => goodsRows(call),
  'POST /shareapi/goods/column_list': (call) => columnRows(call),
  'POST /ebapi/user_api/get_buy_goods': () => [],
  'POST /columnapi/user_api/get_buy_goods': () => [],
  'GET /columnapi/Column_Api/index': open(() =>
    sections.map((name, id) => ({ id: id + 1, name, type: id === 1 ? 1 : 2 })),
  ),
  'GET /columnapi/column_api/get_class_list': open((call) => {
    const kind = asNumber(call.data.id) - 1
    return columnRows(call, kind > 0 ? columns.filter(({ type }) => type === kind) : columns)
  }),
  'GET /agapi/membership/get_product': open((call) => goodsRows(call, goods.slice(0, 4))),
  'GET /agapi/membership/get_column': open((call) => columnRows(call, columns.slice(0, 4))),
})
