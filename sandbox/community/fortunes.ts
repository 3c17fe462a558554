/*
 * Sells a daily fortune slip: an order is created with a luck number as its details, the result
 * route reveals that number once the order is paid, and the picture route draws the matching
 * reading as an SVG. Luck numbers run from 1 to the length of `READINGS`, which leaves 0 free to
 * mean "not paid yet".
 */
import { asText } from '@/kit/data'
import { answers, open, refuse, reply } from '../frame'
import { moneyText } from '../world/community/ledger'
import { orderType } from '../world/community/orders'
import { dateText } from '../world/time'

const PRICE_CENTS = 100
const TITLE = '今日时运'

type Reading = [grade: string, verse: string, secondVerse: string, favoured: string, avoided: string]

const READINGS: Reading[] = [
  ['上上签', '春风得意马蹄疾', '一日看尽长安花', '远行 · 会友', '贪快'],
  ['上吉签', '长风破浪会有时', '直挂云帆济沧海', '启程 · 学新路', '犹豫'],
  ['中吉签', '山重水复疑无路', '柳暗花明又一村', '探路 · 问人', '掉头'],
  ['中平签', '行到水穷处', '坐看云起时', '保养 · 喝茶', '赶夜路'],
  ['小吉签', '晴空一鹤排云上', '便引诗情到碧霄', '登高 · 拍照', '熬夜'],
  ['上吉签', '两岸猿声啼不住', '轻舟已过万重山', '跑山 · 了旧事', '空腹'],
]

/** The order's details are its luck number. */
const orders = orderType<number>({
  prefix: 'L',
  billType: 'spending',
  // Nothing to hand over on payment: the number is fixed when the order is created, and the result
  // route checks the status itself.
  onPaid() {},
  route: ({ id }) => `/packageD/blind-box/luck?order_id=${id}`,
})

/**
 * Text is centred on x = 300 by `text-anchor`, so lines of different length need no measuring. The
 * strings go into the markup unescaped, which works because they come from the constant table
 * above.
 */
function slip([grade, verse, secondVerse, favoured, avoided]: Reading): string {
  const line = (text: string, y: number, size: number, fill = '#4a2511') =>
    `<text x="300" y="${y}" font-size="${size}" fill="${fill}">${text}</text>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="720" viewBox="0 0 600 720" text-anchor="middle" font-family="serif">
    <rect width="600" height="720" fill="#fdf3df"/>
    <path d="M0 720V620l110-70 90 60 120-100 130 110 70-40 80 50v90z" fill="#f3dcb2"/>
    <path d="M0 720v-50l160-50 150 60 140-40 150 40v40z" fill="#e8c58a"/>
    <rect x="20" y="20" width="560" height="680" rx="12" fill="none" stroke="#b8312a" stroke-width="3"/>
    <circle cx="300" cy="160" r="100" fill="#b8312a"/>
    <circle cx="300" cy="160" r="90" fill="none" stroke="#f5cf8a" stroke-width="2"/>
    ${line(grade, 178, 50, '#fdf3df')}${line(verse, 345, 46)}${line(secondVerse, 412, 46)}
    ${line(`宜 ${favoured}`, 485, 28, '#b8312a')}${line(`忌 ${avoided}`, 530, 28)}
  </svg>`
}

export default answers({
  'POST /agapi/luck/create_order'({ world, rider, data, now }) {
    const birthday = asText(data.birthday)
    // The pattern checks only the start of the text, so something may follow the date. The second
    // test compares strings, which follows the calendar because year, month and day stand in that
    // order with padding.
    if (!/^\d{4}-\d\d-\d\d/.test(birthday) || birthday > dateText(now)) refuse(400, '请填写正确的生辰')
    // The same person gets the same reading all day.
    const luckNum = world.random(`${dateText(now)} ${birthday} ${asText(data.sex)}`).whole(1, READINGS.length)
    const { id } = orders.create(
      world,
      { uid: rider.userId, title: TITLE, price: { money: PRICE_CENTS } },
      luckNum,
    )
    return { orderId: id, title: TITLE, money: moneyText(PRICE_CENTS), successTip: '心诚则灵' }
  },
  'POST /agapi/luck/result'({ world, rider, data }) {
    // `own` looks the order up with the rider's uid as well as the order id.
    const { status, details } = orders.own(world, rider.userId, data.order_id)
    return { luck_num: status === 'paid' ? details : 0 }
  },
  'GET /public/frontend/luck/res/*': open(({ path }) => {
    // `parseInt` stops at the first non-digit, so a path ending in `3.svg` gives 3 and picks index
    // 2. A name without a leading number gives NaN, finds no entry and ends in the 404.
    const reading =
      READINGS[parseInt(path.split('/').pop() ?? '') - 1] ?? refuse(404, 'There is no such reading.')
    return reply(slip(reading), { type: 'image/svg+xml' })
  }),
})
