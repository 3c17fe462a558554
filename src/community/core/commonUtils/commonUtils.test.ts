/*
 * Pins down the edges of the text, number, date and picture helpers, mostly as tables of input and
 * expected output. Each test gets its own Pinia, because `cutImage` depends on the site settings
 * in the init store.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { useInit } from '@/community/store/init'
import {
  cutImage,
  cutString,
  formatNewTime,
  likeAnimation,
  numFormat,
  numFormatLow,
  sizeFormat,
  unique,
} from '.'

const wide = (count: number) => '骑'.repeat(count)

beforeEach(() => setActivePinia(createPinia()))

// The limit is 36, and a wide character counts 2. Eighteen of them land exactly on it and get dots
// although nothing was cut; 35 letters and a wide one would make 37, so the last is dropped
// without dots.
it.each([
  [wide(17), wide(17)],
  [wide(18), `${wide(18)}...`],
  [`${wide(17)}abc`, `${wide(17)}ab...`],
  ['a'.repeat(35), 'a'.repeat(35)],
  [`${'a'.repeat(35)}骑`, 'a'.repeat(35)],
  // Half an emoji is no character.
  [`${wide(17)}🏍🏍`, wide(17)],
])('cuts %s to its width', (text, cut) => {
  expect(cutString(text)).toBe(cut)
})

// For 1050 the tenths are 10.5, rounded to 11 or floored to 10. "1.2W" is no number, so the
// flooring variant returns it untouched.
it.each([
  [undefined, '', ''],
  [999, '999', '999'],
  ['1.2W', '1.2w', '1.2W'],
  [1050, '1.1k', '1k'],
  [19_999, '2w', '1.9w'],
  [100_000_000, '1b', '1b'],
])('shortens %s to %s, or %s without rounding up', (count, rounded, floored) => {
  expect(numFormat(count)).toBe(rounded)
  expect(numFormatLow(count)).toBe(floored)
})

// Each limit still belongs to the smaller unit, and MB is the largest.
it.each([
  [1024, '1024B'],
  [1025, '1.0KB'],
  [1_048_576, '1024.0KB'],
  [1_073_741_824, '1024.0MB'],
])('writes %d bytes as %s', (bytes, text) => {
  expect(sizeFormat(bytes)).toBe(text)
})

// Calendar days count, not hours: 23:59 on 27 February is about 40 hours back, yet two days ago. A
// time in the future gets its date.
it.each([
  ['2025-03-01T00:20', '上午12:20'],
  ['2025-03-01T15:05', '下午3:05'],
  ['2025-02-28T09:05', '昨天 9:05'],
  ['2025-02-27T23:59', '前天 23:59'],
  ['2025-02-21T08:00', '2025年2月21日'],
  ['2025-03-02T08:00', '2025年3月2日'],
])('tells on 1 March when a message of %s came', (time, text) => {
  vi.useFakeTimers({ now: new Date('2025-03-01T16:00') })
  expect(formatNewTime(Date.parse(time) / 1000)).toBe(text)
  vi.useRealTimers()
})

// Ids match across number and text. Those that aren't numeric can't be compared, so both "x" rows
// stay; a row without a user stays too, unlike one whose `uid` is null.
it('shows a row once, and none of a deleted user', () => {
  const rows = [
    { id: 1, user: { uid: 5 } },
    { id: '1' },
    { id: 2, user: { uid: null } },
    { id: 'x' },
    { id: 'x' },
  ]
  expect(unique(rows)).toEqual([rows[0], rows[3], rows[4]])
})

const cloud = 'https://club.oss-cn-hangzhou.aliyuncs.com/a.jpg'
// Sizes are doubled by the magnification of 2. The fraction goes first: 150.5 becomes 300, not
// 301.
it.each([
  [`${cloud}?v=1`, 1, 100, 0, { ali_video_is_open: 1 }, `${cloud}?x-oss-process=image/resize,m_fill,w_200`],
  [cloud, 2, 0, 150.5, { ali_video_is_open: 1 }, `${cloud}?x-oss-process=image/resize,m_lfit,h_300`],
  [cloud, 1, 100, 0, { tencent_video_is_open: 1 }, `${cloud}?imageView2/1/w/200/h/`],
  [cloud, 2, 100, 50, { tencent_video_is_open: 1 }, `${cloud}?imageMogr2/thumbnail/200x100`],
  [`${cloud}?v=1`, 1, 100, 0, {}, cloud],
  ['/upload/a.jpg', 1, 100, 0, { ali_video_is_open: 1 }, '/upload/a.jpg_200x0m1'],
  ['blob:https://club.cn/7', 1, 100, 0, {}, 'blob:https://club.cn/7'],
] as const)('asks for %s in mode %d and %d x %d', (url, mode, width, height, clouds, cut) => {
  useInit().setInitConfig({ picture_magnification: '2', ...clouds })
  expect(cutImage(url, mode, width, height)).toBe(cut)
})

it('leaves no button standing askew when another one is liked', () => {
  vi.useFakeTimers()
  const [first, second] = [vi.fn(), vi.fn()]
  likeAnimation(first)
  vi.advanceTimersByTime(200)
  expect(first).toHaveBeenLastCalledWith({
    transform: expect.stringMatching(/^rotate\(-15deg\) scale\(1\.2\d*\)$/),
  })
  likeAnimation(second)
  // Checked before the clock moves on: the second like itself resets the first button.
  expect(first).toHaveBeenLastCalledWith({})
  vi.advanceTimersByTime(800)
  expect(second).toHaveBeenLastCalledWith({})
  // A timer left running could still restyle a button after its animation ended.
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})
