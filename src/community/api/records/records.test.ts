/*
 * Feeds the record readers the uneven shapes in which the back-end sends one thing, and checks
 * that they come out in one form. Nearly every case passes a literal straight to a reader, with no
 * state shared between tests, so their order doesn't matter. Most expectations use
 * `toMatchObject`, which ignores extra fields of an object but not extra elements of an array.
 */
import { expect, it } from 'vitest'
import { readCatalogueEntry, readColumnOrder } from './column'
import { readComment } from './comment'
import { readEvent } from './event'
import { readForum } from './forum'
import { addresses, count, id } from './kinds'
import { readUserCard } from './member'
import { readMallOrder } from './order'
import { readPost, readPostDetail } from './post'

it.each([readPost, readPostDetail, readComment, readEvent, readForum, readUserCard])(
  'reads nothing, rubbish and half a record without a fault',
  (read) => {
    for (const sent of [
      undefined,
      null,
      '',
      [],
      'x',
      { user: null, forum: [], image: '', grade: 7, comment: {} },
    ]) {
      // Serialising walks the whole result, so a nested value that JSON can't express fails here
      // too.
      expect(() => JSON.stringify(read(sent))).not.toThrow()
    }
  },
)

// The empty inner list must vanish and `pid` must become the id, so three entries in `product_id`
// leave two products. "1.2W" is 1.2 × 10,000.
it('brings the forms of one post together', () => {
  const post = readPost({
    id: 12,
    is_weibo: '1',
    nameless_id: 0,
    image: '',
    support_count: '7',
    view_count: '1.2W',
    at_user: '0',
    product_id: [[{ id: 3, store_name: '低座垫' }], [], [{ pid: 4 }]],
    is_close_comment: 1,
  })
  expect(post).toMatchObject({
    id: '12',
    is_weibo: true,
    nameless_id: '',
    image: [],
    support_count: 7,
    view_count: 12_000,
    at_user: [],
    product_id: [{ id: '3', store_name: '低座垫' }, { id: '4' }],
    is_close_comment: true,
  })
})

it.each([
  { pay_price: '94.00', cartInfo: [{ productInfo: { store_name: '山路课' } }] },
  { totalPrice: '94', totalPriceDigit: '00', cartInfo: [{ productInfo: { storeName: '山路课' } }] },
])('reads the price and the title of a column order: %j', (sent) => {
  expect(readColumnOrder(sent)).toMatchObject({
    pay_price: '94.00',
    cartInfo: [{ productInfo: { store_name: '山路课' } }],
  })
})

// Two identical lines without `unique` would be indistinguishable, so they get their index as
// text.
it.each([
  ['their ids', [{ unique: 'a7' }, { unique: 'b2' }], ['a7', 'b2']],
  ['their places', [{ cart_num: 1 }, { cart_num: 1 }], ['0', '1']],
])('tells the goods of an order apart by %s', (_, cartInfo, expected) => {
  expect(readMallOrder({ cartInfo }).cartInfo.map(({ unique }) => unique)).toEqual(expected)
})

it('finds the cover of a lesson that comes as a path on the back-end', () => {
  const covers = ['uploads/1.png', '/uploads/1.png', 'https://files.example/1.png', '']
  // With or without its leading slash, a path gives the same address; "" must stay empty instead
  // of turning into the bare origin.
  expect(covers.map((img) => readCatalogueEntry({ img }).img)).toEqual([
    ...Array(2).fill(`${location.origin}/uploads/1.png`),
    'https://files.example/1.png',
    '',
  ])
})

// A field that wasn't sent leaves comments open.
it.each([
  [0, false],
  ['0', false],
  [1, true],
  [undefined, true],
])('closes the comments of a post only for a 0: %j', (is_close_comment, isOpen) => {
  expect(readPost({ is_close_comment }).is_close_comment).toBe(isOpen)
})

it.each([null, '', 0, []])('reads %j as a record with empty fields, and the id 0 as none', (none) => {
  const sent = { forum: none, event: none, question: none, pay_set: none, video_id: 0, user: { uid: 0 } }
  expect(readPost(sent)).toMatchObject({
    forum: { id: '' },
    event: { id: '' },
    question: { title: '' },
    pay_set: { content_pay: false },
    video_id: '',
    user: { uid: '' },
  })
})

it('keeps the place of a comment whose writer has gone', () => {
  expect(readComment({ id: 1, user: null, content: '在吗' })).toMatchObject({
    user: undefined,
    content: '在吗',
  })
})

// Only an explicit null `uid` marks an orphan; without a `user` it is undefined, which doesn't
// count.
it('tells a post of a deleted member from one that has no author', () => {
  expect(readPost({ id: 1, user: { uid: null } }).isOrphan).toBe(true)
  expect(readPost({ id: 1, type: 4 }).isOrphan).toBe(false)
})

it.each([
  ['a list', ['/a.png'], ['/a.png']],
  ['JSON', '["/a.png","/b.png"]', ['/a.png', '/b.png']],
  ['records', [{ image: '/a.png', width: 3 }, {}], ['/a.png']],
  ['nothing', '', []],
])('finds the pictures of a comment in %s', (_, sent, found) => {
  expect(addresses(sent)).toEqual(found)
})

// The suffix works in either case, and B is 1e8, not 1e9. "many" doesn't fit the pattern and falls
// through to the plain number reading.
it.each([
  [count('3.5k'), 3500],
  [count('2B'), 200_000_000],
  [count('many'), 0],
  [id('0'), ''],
  [id(18), '18'],
])('reads %s', (read, wanted) => {
  expect(read).toBe(wanted)
})
