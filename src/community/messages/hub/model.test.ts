/*
 * Checks what `linesOf` carries over from earlier lines when a later response brings less. The
 * earlier lines are built once and shared, and each case compares the line of one kind.
 */
import { expect, it } from 'vitest'
import { readCounts } from '@/community/api/unreadMessages'
import { linesOf } from './model'

const earlier = linesOf(
  readCounts({
    at_message: { is_read: 1, content: '阿橘 提到了你', send_time: '刚刚' },
    reply_count: '2',
    reply: { content: '好路线', send_time: '1小时前' },
    message: { is_read: 1, content: '签到奖励到账' },
  }),
)

it.each([
  ['keeps a comment', 'comments', { reply: [] }, { isUnread: false, text: '好路线', time: '1小时前' }],
  [
    'keeps a mention',
    'mentions',
    { at_message: [] },
    { isUnread: false, text: '阿橘 提到了你', time: '刚刚' },
  ],
  [
    'takes an empty mention',
    'mentions',
    { at_message: { is_read: 1 } },
    { isUnread: true, text: '', time: '' },
  ],
  ['drops a notice', 'system', {}, { isUnread: false, time: '' }],
] as const)('%s from a later response without text', (_, kind, response, line) => {
  // `toEqual` ignores undefined properties, so the dropped notice matches even though its line has
  // a `text` key.
  expect(linesOf(readCounts(response), earlier)[kind]).toEqual(line)
})
