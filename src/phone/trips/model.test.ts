/*
 * Checks the calculations behind the trip pages on small inputs: months and ranges, texts of
 * figures, days and their chart ticks, and the way of raw points through `readTrack` to `traceOf`
 * or `chartSeries`. The readers fill in what a case leaves out. Since `readTrack` reverses its
 * list, the point written last is the earliest.
 */
import { describe, expect, it } from 'vitest'
import { dayRange, isLongerThanMonth, lastDayFor, monthRange, pastMonths } from './calendar'
import { traceOf } from './detail/trace'
import { chartSeries, readTrack } from './detail/track'
import { chartTicks, findDay } from './history/days'
import { distanceText, formateTime, mergeDays, readDayRouteStat, readTripDayGroup, toHours } from './model'

describe('months and ranges', () => {
  // Picking August in May also offers June and July, which lie before the picked month though
  // after the current one. Another year is offered whole.
  it.each([
    ['2026-03', '2026-05', '03 05 04 02 01'],
    ['2026-08', '2026-05', '08 07 06 05 04 03 02 01'],
    ['2026-01', '2026-01', '01'],
    ['2025-03', '2026-05', '03 12 11 10 09 08 07 06 05 04 02 01'],
  ])('picking %s in %s offers %s', (picked, current, months) => {
    expect(pastMonths(picked, current).map((month) => month.slice(5))).toEqual(months.split(' '))
  })

  it('end a month on its last day', () => {
    expect(monthRange('2024-02')).toEqual(['2024-02-01 00:00:00', '2024-02-29 23:59:59'])
  })

  // A month after 15 January is 15 February 00:00:00, and only an end later than that is too long.
  // From 31 January, the month ends at 28 February 00:00:00, so the rest of that day is already
  // too much.
  it.each([
    ['2026-01-15 00:00:00', '2026-02-15 00:00:00', false],
    ['2026-01-15 00:00:00', '2026-02-15 00:00:01', true],
    ['2026-01-31 00:00:00', '2026-02-28 23:59:59', true],
  ])('%s to %s is too long: %s', (start, end, isTooLong) => {
    expect(isLongerThanMonth([start, end])).toBe(isTooLong)
  })

  // From 31 January, a month on is 28 February, and one day less gives the 27th. From 5 December,
  // the old end still fits and stays.
  it.each([
    ['2026-12-05', '2026-12-29'],
    ['2026-10-01', '2026-10-31'],
    ['2026-01-31', '2026-02-27'],
  ])('a range from %s is offered with the end %s, which is accepted', (first, last) => {
    expect(lastDayFor(first, '2026-12-29')).toBe(last)
    expect(isLongerThanMonth(dayRange(first, last))).toBe(false)
  })
})

describe('figures', () => {
  it('cut distances and round hours up', () => {
    expect(['12.56', '7', '0.96', '0', ''].map(distanceText)).toEqual(['12.5', '7', '0.9', '--', '--'])
    // 3601 seconds are 1.0003 hours, which go up to the next tenth.
    expect([3600, 3601].map(toHours)).toEqual([1, 1.1])
  })

  it.each([
    ['1day3H20min', '1|day 3|H 20|min'],
    ['12.5h', '12.5|h'],
    ['half an hour', 'half an hour|'],
    ['', '-|'],
  ])('split the riding time "%s"', (duration, parts) => {
    expect(
      formateTime(duration)
        .map(({ value, unit = '' }) => `${value}|${unit}`)
        .join(' '),
    ).toBe(parts)
  })
})

describe('days', () => {
  const day = (beginDateStr: string, subRouteMileage = 0) =>
    readDayRouteStat({ beginDateStr, subRouteMileage })

  it('that came on two pages are one group with the first total, and each trip once', () => {
    const group = (beginDateUtc: number, subRouteMileage: number, ids: string) =>
      readTripDayGroup({ beginDateUtc, subRouteMileage, subRouteList: [...ids].map((id) => ({ id })) })
    // The day numbered 2 comes twice: its total stays 30 instead of becoming 12 or 42, and the
    // repeated trip `a` is dropped.
    expect(mergeDays([group(2, 30, 'a'), group(2, 12, 'ab'), group(1, 5, 'c')])).toMatchObject([
      { subRouteMileage: 30, subRouteList: [{ id: 'a' }, { id: 'b' }] },
      { subRouteMileage: 5, subRouteList: [{ id: 'c' }] },
    ])
  })

  it('are found by their date, also when the month has gaps', () => {
    const days = [day('2026-05-03'), day('2026-05-10')]
    // The dates are tried in the order given, so the second one counts here because the first has
    // no day. Below, neither matches and the first day is taken.
    expect(findDay(days, '2026-04-02', '2026-05-10')).toBe(days[1])
    expect(findDay(days, '', '2026-06-10')).toBe(days[0])
  })

  // For 123.4 km the step is floor(24.68) = 24, and floor(123.4 / 24) + 2 = 7 ticks run from 0 to
  // 6 * 24 = 144.
  it.each([
    [80, 16, 96],
    [123.4, 24, 144],
  ])('of up to %d km get steps of %d up to %d', (longest, step, top) => {
    const ticks = chartTicks([day('2026-05-01', longest)])
    expect([ticks[1], ticks.at(-1)]).toEqual([step, top])
  })
})

describe('a track', () => {
  // Every point gets a position unless it brings its own, as `traceOf` drops those at 0.
  const traced = (points: object[]) =>
    traceOf(readTrack(points.map((point) => ({ lng: 120, lat: 30, ...point }))))

  it('has its top speed at the last flagged point, or else at its start', () => {
    const flagged = (maxSpeed: number) => ({ speed: '1', maxSpeedFlag: 1, maxSpeed })
    // In time order the flagged points are 88, then 92, so the last one is 92, read from
    // `maxSpeed` and not from `speed`.
    expect(traced([{ speed: 9 }, flagged(92), flagged(88)])?.top.speed).toBe(92)
    expect(traced([{ speed: 9 }, { speed: '4.5', maxSpeedFlag: '0' }])?.top.speed).toBe(4.5)
  })

  it('is charted without faulty values', () => {
    const points = [0, 612, 500, 'none', '499.9km/h'].map((speed, minute) => ({
      speed,
      dataTimeStr: `2026-05-01 08:1${minute}:30`,
    }))
    const { values, clockAt } = chartSeries(readTrack(points), 'speed')
    // 612 and 500 reach the limit, and "none" becomes NaN, which is not below it either. The two
    // values left are in time order, so index 1 is the point of 08:10.
    expect([values, clockAt(1)]).toEqual([[499.9, 0], '08:10'])
  })

  it('has a chart of few values that keeps a single peak and a single stop, each at its time', () => {
    const points = Array.from({ length: 20_000 }, (_, index) => ({
      speed: { 3005: 0, 9001: 180 }[index] ?? 60,
      dataTimeStr: `2026-05-01 ${index === 9001 ? '11:30' : '08:10'}:00`,
    }))
    const { values, clockAt } = chartSeries(readTrack(points.reverse()), 'speed')
    // 20,000 points are cut into stretches of ceil(40,000 / 1500) = 27, which makes 741 stretches
    // and, with two values each, 1482.
    expect(values.length).toBeLessThanOrEqual(1500)
    expect(values.filter((value) => value !== 60)).toEqual([0, 180])
    expect(clockAt(values.indexOf(180))).toBe('11:30')
  })

  it('is drawn in few joined runs that keep its corners and the point where it turned back', () => {
    // The line runs east up to index 7010, then north up to index 15,010, and from there back
    // south over itself. The speed swings between 5 and 85 km/h, across all the colour limits.
    const points = Array.from({ length: 20_000 }, (_, index) => ({
      lng: 120 + Math.min(index, 7010) / 1e4,
      lat: 30 + Math.max(0, 8000 - Math.abs(index - 15_010)) / 1e4,
      speed: 45 + 40 * Math.sin(index / 90),
    }))
    const runs = traced([...points, { lng: 0, lat: 0 }])?.runs ?? []
    const drawn = runs.flatMap(({ path }) => path)
    expect(new Set(runs.map(({ color }) => color)).size).toBe(4)
    // Each run must begin where the one before ended, or the line would show gaps where its colour
    // changes.
    expect(runs.slice(1).map(({ path }) => path[0])).toEqual(runs.slice(0, -1).map(({ path }) => path.at(-1)))
    expect(drawn.length).toBeLessThan(500)
    expect(drawn).toContainEqual([120.701, 30])
    expect(drawn).toContainEqual([120.701, 30.8])
    expect(drawn).not.toContainEqual([0, 0])
  })
})
