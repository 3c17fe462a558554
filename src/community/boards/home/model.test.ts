/*
 * Checks which price, notes and buttons joinBar offers to different viewers of free, restricted
 * and paid boards. Each bar is flattened into one string, so a case can state it in a single line.
 * The text modules are imported for their side effect, as the expected strings hold the real
 * Chinese wording.
 */
import { expect, it } from 'vitest'
import { readForum, readJoinOffer } from '@/community/api/records/forum'
import '@/community/ui/texts'
import { joinBar } from './model'
import './texts'

const paid = { pay_forum_open: 1, pay_forum_type: 1 }
/**
 * The validity is a range here, and payBar shows only the part after 至: 2027/01/01.
 */
const yearly = {
  pay_forum_type: 1,
  price: 30,
  period_of_validity: '2026-01-01至2027-01-01',
  pay_forum_join_time: 1,
}
/**
 * Once bought, the validity is a single date, which memberBar shows whole.
 */
const held = { ...yearly, is_user: 1, period_of_validity: '2027-01-01' }
/**
 * The permanent validity holds no 至, so payBar leaves out the valid-until note, and memberBar
 * offers no renewal.
 */
const buyOut = {
  ...{
    pay_forum_type: 2,
    price: 20,
    integral_name: '积分',
    period_of_validity: '永久有效',
    pay_forum_join_time: 1,
  },
  ...{ pay_forum_join_time_begin: '2026-05-01', pay_forum_join_time_end: '2026-06-01' },
}

it.each([
  ['a free board', {}, null, {}, 'join'],
  ['a restricted board', { attribute: 2 }, null, {}, undefined],
  ['its moderator', { is_member: 1 }, null, { isModerator: true }, 'manage enter'],
  ['a subscription', paid, yearly, {}, '¥30 有效期至：2027/01/01 pay'],
  [
    'a subscription, to its moderator',
    paid,
    yearly,
    { isModerator: true },
    '¥30 有效期至：2027/01/01 manage',
  ],
  ['a site without payments', paid, yearly, { canPay: false }, '¥30 有效期至：2027/01/01'],
  ['closed joining', paid, { ...yearly, pay_forum_join_time: 0 }, {}, undefined],
  ['somebody who need not pay', paid, { ...yearly, is_no_pay: 1 }, {}, 'join'],
  ['a subscriber whose record is stale', paid, held, {}, '¥30 将于 2027/01/01 到期 / renew enter'],
  [
    'a buy-out',
    { ...paid, pay_forum_type: 2 },
    buyOut,
    {},
    '20积分 入口开放时间：2026/05/01-2026/06/01 / pay',
  ],
  ['a bought board', paid, { ...buyOut, is_user: 1 }, {}, 'enter'],
])('offers the right steps for %s', (_, forum, offer, viewer, expected) => {
  const bar = joinBar(readForum(forum), offer && readJoinOffer(offer), {
    isModerator: false,
    canPay: true,
    ...viewer,
  })

  // The slash stands for the line break of a stacked bar, between the notes and the buttons.
  const line = bar?.isStacked ? ['/'] : []
  expect(bar && [bar.price, ...bar.notes, ...line, ...bar.actions].join(' ').trim()).toBe(expected)
})
