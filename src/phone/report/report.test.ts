/*
 * Follows a report from the server's response through the cache and the readers to the opening
 * transition. Most tests pass small hand-made records to functions that only compute; the cache
 * tests use the phone storage, and the transition runs on fake timers. The two imports without
 * names load texts, which the expected Chinese sentences rely on.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { phoneStorage } from '@/kit/storage'
import { setLanguage } from '@/kit/text'
import { parseReportPayload } from './api'
import { loadCachedReportRecord, saveReportCacheRecord } from './cache'
import { identityCard } from './identity/cards'
import { calendarMonth, displayTags, readRideReport } from './model'
import { buildShareUrl, coverRange, quarterDays, sharePeriodCopy } from './period'
import { bestCoreKey, rankGrid } from './rankings'
import { useWaveTransition } from './useWaveTransition'
import './identity/texts'
import './texts'

/**
 * The type is left empty on purpose: the cache key below shows that it counts as QUARTERLY.
 */
const period = { userId: 'u1', carVin: 'V1', reportType: '', reportYear: '2026', reportQuarter: 'Q2' }
const report = { tags: ['夜骑'] }

// Both the clock and the language are global, so a test that changes them would otherwise affect
// those after it.
afterEach(() => {
  vi.useRealTimers()
  setLanguage('zh-CN')
})

describe('a response', () => {
  const parse = (data: unknown, code = 200, message = '') =>
    parseReportPayload({ code, message, data }, period)

  // The report may come bare, wrapped in `reportJson`, or as JSON text inside JSON text.
  it.each([[report], [{ reportJson: report }], [JSON.stringify({ reportJson: JSON.stringify(report) })]])(
    'gives its report from %j',
    (data) => expect(parse(data).report).toEqual(report),
  )

  // In order: a code other than 200, a report that isn't a record, JSON that breaks off, and a
  // plain sentence as data. The server's own message replaces the general one, but the sentence in
  // the data wins over "ok".
  it.each([
    [report, 3001, '', '服务异常，请稍后重试'],
    [{ reportJson: [1] }, 200, '', '暂无报告数据'],
    [{ reportJson: '{' }, 200, '生成中', '生成中'],
    ['本季没有骑行', 200, 'ok', '本季没有骑行'],
  ])('%j with code %d and message "%s" fails with "%s"', (data, code, message, shown) => {
    expect(() => parse(data, code, message)).toThrow(shown)
  })
})

it('caches one version of a period, for its own rider, vehicle and language only', () => {
  saveReportCacheRecord({ period, report: { old: true }, serverCreateTime: '2026-07-01 02:00:00' })
  saveReportCacheRecord({ period, report, serverCreateTime: '2026-07-02 02:00:00' })
  // Without a vehicle nothing is stored, so the list of keys below still holds a single entry: the
  // second save, which replaced the first. Its key ends in the digits of the server's time.
  saveReportCacheRecord({ period: { ...period, carVin: '' }, report, serverCreateTime: '' })
  expect(phoneStorage.keys().filter((key) => key.startsWith('ridingReport/cache/data/'))).toEqual([
    'ridingReport/cache/data/u1/V1/QUARTERLY/2026/Q2/20260702020000',
  ])
  expect(loadCachedReportRecord(period)).toEqual(report)
  expect(loadCachedReportRecord({ ...period, userId: 'u2' })).toBeUndefined()
  setLanguage('en-US')
  expect(loadCachedReportRecord(period)).toBeUndefined()
})

it('names its period on the cover, on the poster and in its link', () => {
  // A quarter in lower case counts as well: Q4 has index 3, which adds 9 months to January and
  // gives October.
  expect(coverRange(quarterDays({ ...period, reportQuarter: 'q4' }))).toBe('2026.10.01 - 2026.12.31')
  expect(sharePeriodCopy(quarterDays(period), '2026')).toBe('季度骑行报告（2026.0401-0630）')
  expect(sharePeriodCopy([], '2026')).toBe('季度骑行报告（2026）')
  // The page's address is encoded as one value, so its own "&" turns into %26 and can't split the
  // outer query.
  expect(buildShareUrl(period)).toContain(
    '&url=%2Fpages%2FridingReport%2FridingReport%3FreportYear%3D2026%26reportQuarter%3DQ2&',
  )
})

// February 2021 has 28 days from a Monday, so it fills 4 weeks exactly. March 2026 starts on a
// Sunday, the seventh cell, and needs 6.
it.each([
  ['2021-02', 4, 0],
  ['2026-03', 6, 6],
])('lays %s out in %d weeks from Monday', (month, weeks, firstCell) => {
  const { cells } = calendarMonth(month, new Map([[`${month}-01`, 3]]))
  expect([cells.length / 7, cells[firstCell]]).toEqual([weeks, { day: 1, lv: 3 }])
})

it('takes the totals from the rankings in a report that has no others', () => {
  const rankings = {
    mileage: { value: '1234.5' },
    rideDays: { value: 31 },
    rideCount: { value: 44 },
    rideDuration: { value: 90 },
  }
  // The overview's 45 rides replace the 44 of the rankings, and 90 minutes become 1.5 hours.
  // Without a heat map, the ride days come from the metrics and no month is laid out.
  expect(readRideReport({ rankings, overview: { rideCount: 45 } }, period)).toMatchObject({
    metrics: { totalMileageKm: 1234.5, rideCount: 45, leanCount: undefined },
    ...{ hours: 1.5, rideDays: 31, calendarMonths: [] },
  })
})

it('sorts tags into the slots for time, distance and endurance', () => {
  // Four entries for three places: if the nameless one weren't dropped before the cut, the last
  // tag would be lost.
  const personalityTags = [
    { name: '铁人', slogen: '耐力惊人' },
    { slogan: '无名' },
    { name: '长途客' },
    { name: '早鸟', reason: '清晨出发' },
  ]
  expect(displayTags({ personalityTags }).map(({ title }) => title)).toEqual(['早鸟', '长途客', '铁人'])
  expect(displayTags({ personalityTags: [], tags: ['', '夜骑'] })).toMatchObject([{ title: '夜骑' }])
})

describe('the best metric', () => {
  // A list shorter than the four metrics leaves the rest undefined, which reads as no rank.
  const ranked = (ranks: number[], percentiles: number[]) => ({
    rankings: Object.fromEntries(
      ['mileage', 'rideDays', 'rideCount', 'rideDuration'].map((key, index) => [
        key,
        { rank: ranks[index], percentile: percentiles[index] },
      ]),
    ),
  })

  // In the first case two metrics share rank 3, and 90 percent beats 80; the 99 percent at rank 5
  // doesn't count. In the third, both last metrics have 9, and the earlier one in the fixed order
  // wins.
  it.each([
    ['the best rank, then percentile', ranked([3, 3, 5], [80, 90, 99, 70]), 'rideDays'],
    ['the hint without ranks', { ...ranked([], [1, 2, 3, 4]), bestMetric: ' Days ' }, 'rideDays'],
    ['the first best percentile without both', ranked([], [1, 2, 9, 9]), 'rideCount'],
    [
      'from flat rankings',
      { ranking: { totalMileageRank: '9', totalRideDurationRank: '2' } },
      'rideDuration',
    ],
    ['the distance without rankings', {}, 'mileage'],
  ])('is %s', (_, given, best) => expect(bestCoreKey(given)).toBe(best))

  it('never claims to beat everybody', () => {
    // Rounding alone could turn a figure such as 99.96 into 100.0; from 99.9 on, the text stays at
    // 99.9 and the plus is set instead.
    expect(rankGrid(ranked([], [99.95, 99.8])).slice(0, 2)).toMatchObject([
      { pctText: '99.9', pctPlus: true, isBest: true },
      { pctText: '99.8', pctPlus: false },
    ])
  })
})

// An id is read from its leading digits, so "7abc" is card 7. Card 55 is the last one, so 56 falls
// back to card 1. The level is trimmed and put in capitals, and R goes without a badge.
it.each([
  [{ identityCardId: '7abc' }, { id: 7, level: 'SSR' }],
  [{ identityCard: { id: 55 } }, { name: '等风的人', level: 'N' }],
  [{ seasonCardId: 56 }, { id: 1, brandCopy: '' }],
  [
    { identityCardId: 2, identityCardLevel: ' r' },
    { level: 'R', hasBadge: false },
  ],
])('finds the identity card of %j', (given, card) => expect(identityCard(given)).toMatchObject(card))

// The waves last at least 2200 ms and at most 4200 ms; between these limits the reveal comes as
// soon as the report does.
it.each([
  [100, 2200],
  [3000, 3000],
  [60_000, 4200],
])('reveals a report that takes %d ms after %d ms, however often it is opened', async (fetchMs, revealMs) => {
  vi.useFakeTimers()
  const fetchReport = vi.fn(() => new Promise((resolve) => setTimeout(resolve, fetchMs)))
  // The scope stands in for a component, so that the composable can run outside one.
  const transition = effectScope().run(() => useWaveTransition(fetchReport))
  void transition?.openReport()
  void transition?.openReport()
  const stages = []
  // Stops 1 ms before the reveal, at the reveal, and 1380 ms later, which pins both changes of
  // stage to the millisecond at which they are due or before.
  for (const ms of [revealMs - 1, 1, 1380]) {
    await vi.advanceTimersByTimeAsync(ms)
    stages.push(transition?.stage.value)
  }
  expect(stages).toEqual(['waves', 'reveal', 'report'])
  expect(fetchReport).toHaveBeenCalledOnce()
})
