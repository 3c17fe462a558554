import { asNumber, asText } from '@/kit/data'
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

const subjects = [...new Set(columns.map(({ cate_name }) => cate_name))]

function searchColumns(call: Call) {
  const { keyword, type, order, category_id } = call.data
  const subject = subjects[asNumber(category_id) - 11]
  const found = columns
    .filter(({ store_name }) => store_name.includes(asText(keyword)))
    .filter((column) => !asNumber(type) || column.type === asNumber(type) - 1)
    .filter(({ cate_name }) => !subject || cate_name === subject)
  const [field, direction] = asText(order).split(' ')
  if (field === 'price' || field === 'sales')
    found.sort((a, b) => (Number(a[field]) - Number(b[field])) * (direction === 'asc' ? 1 : -1))
  return { data: columnRows(call, found), count: found.length }
}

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
  'POST /shareapi/goods/column_list': (call) => columnRows(call),
  'POST /columnapi/user_api/get_buy_goods': () => [],
  'GET /columnapi/Column_Api/index': open(() =>
    sections.map((name, id) => ({ id: id + 1, name, type: id === 1 ? 1 : 2 })),
  ),
  'GET /columnapi/column_api/get_class_list': open((call) => {
    const kind = asNumber(call.data.id) - 1
    return columnRows(call, kind > 0 ? columns.filter(({ type }) => type === kind) : columns)
  }),
  'POST /columnapi/column_api/get_type_column': open(({ origin }) => [
    {
      id: 1,
      cate_name: '全部课程',
      child: subjects.map((cate_name, place) => {
        const own = columns.filter((column) => column.cate_name === cate_name)
        return {
          id: 11 + place,
          cate_name,
          product_count: own.length,
          pic: own[0] && columnRecord(own[0], origin).image,
        }
      }),
    },
  ]),
  'POST /columnapi/column_api/search': open(searchColumns),
  'GET /agapi/membership/get_column': open((call) => columnRows(call, columns.slice(0, 4))),
})
