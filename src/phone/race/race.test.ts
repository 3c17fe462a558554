/*
 * Checks how raw race records become banners, events and rounds, with small rows in the shapes
 * that the back-end may send. Banners and rounds are read against the fixed moment `NOW`, so their
 * results don't depend on the day of the run. The round cases share one `event` and override parts
 * of it, going through `readRaceDetail` before they look at standings or the starting index.
 */
import { describe, expect, it } from 'vitest'
import { buildRaceEventConfig, isInCategory, RACE_CENTER_DEFAULT_YEAR, readRaceBanners } from './events'
import { getDefaultRoundIndex, readRaceDetail, scoreItems } from './rounds'
import './texts'

/**
 * Months count from 0, so this is noon on 15 June 2026, local time.
 */
const NOW = new Date(2026, 5, 15, 12).getTime()

// The end time "soon" can't be read and gives NaN, which is never below `now`, so that banner
// stays. The last row is enabled but has no id to lead anywhere.
it.each([
  [{ id: 1, enabled: '1' }, true],
  [{ eventId: 'e', enabled: 1, onlineEndTime: 'soon' }, true],
  [{ id: 1, enabled: 0 }, false],
  [{ id: 1, enabled: 1, onlineStartTime: '2026-06-16 00:00:00' }, false],
  [{ id: 1, enabled: 1, onlineEndTime: '2026-06-15 11:59:00' }, false],
  [{ title: 'leads nowhere', enabled: 1 }, false],
])('the banner %j is shown: %s', (row, isShown) => {
  expect(readRaceBanners([row], NOW)).toHaveLength(Number(isShown))
})

describe('events', () => {
  it('have their seasons newest first, from a list or a record', () => {
    const list = [{ season: 2014 }, { year: '2016' }, {}]
    // The empty row takes the current year as its season, which is why that year leads the list.
    expect(buildRaceEventConfig(list).years).toEqual([RACE_CENTER_DEFAULT_YEAR, '2016', '2014'])
    // The number 2015 becomes text, the empty season is dropped, and 2014, named by both `years`
    // and an event, appears once.
    expect(buildRaceEventConfig({ list: list.slice(0, 2), years: [2015, '2014', ''] }).years).toEqual([
      '2016',
      '2015',
      '2014',
    ])
  })

  it.each([
    [{ eventName: '2026 WsBk' }, 'wsbk'],
    [{ eventType: '国际赛事' }, 'wsbk'],
    [{ title: '公路赛', subTitle: '岚峰参赛' }, 'lf'],
  ])('such as %j belong to %s', (row, category) => {
    const [event] = buildRaceEventConfig([row]).events
    expect(['lf', 'wsbk'].filter((key) => event && isInCategory(event, key))).toEqual([category])
  })
})

describe("an event's rounds", () => {
  // At `NOW`, round a is over, b is in its last day, which counts up to 23:59:59, and c has yet to
  // start.
  const event = {
    driverScores: [
      { driverName: '林川', teamName: '岚峰', driverNo: 23, scheduleScore: 88, scheduleRankNo: 2 },
    ],
    teamScores: [{ teamName: '岚峰', score: 120 }],
    rounds: [
      { roundId: 'a', endTime: '2026-05-01', driverScores: [{ driverName: '周野', nationality: '中国' }] },
      { roundId: 'b', startTime: '2026-06-13', endTime: '2026-06-15' },
      { roundId: 'c', startTime: '2026-07-01' },
    ],
  }

  it("show their own standings, else the event's, and none before they begin", () => {
    const { rounds } = readRaceDetail(event, '', NOW)
    expect(rounds.map(({ status }) => status)).toEqual(['completed', 'ongoing', 'upcoming'])
    // Round a has riders of its own, so the event's makers stay out, and its missing rank becomes
    // 1. Round b has no standings and borrows both lists.
    expect(rounds.map(scoreItems)).toMatchObject([
      [{ identityText: '1', metaText: '中国', totalText: '总榜 0 分 / 第 -- 名' }],
      [
        { identityText: '厂', totalText: '总榜 120 分 / 第 1 名' },
        { identityText: '23', metaText: '岚峰 · #23', totalText: '总榜 88 分 / 第 2 名' },
      ],
      [],
    ])
  })

  it('miss nothing where the back-end sends empty fields', () => {
    const none = { driverScores: null, teamScores: null, scoreNotice: '' }
    const rounds = [{ ...none, roundId: 'a', status: 'Completed', venue: '珠海' }]
    const currentRound = { ...none, roundId: 'a', status: null, venue: null }
    // The nulls in `currentRound` must not wipe out the listed venue and status, nor may the null
    // standings keep the event's riders away.
    expect(readRaceDetail({ ...event, rounds, currentRound }, '', NOW).rounds[0]).toMatchObject({
      status: 'completed',
      venue: '珠海',
      driverScores: [{ driverName: '林川' }],
    })
  })

  it("take the current round's details without losing their standings", () => {
    const currentRound = {
      roundId: 'a',
      venue: '珠海',
      driverScores: [],
      posterUrlList: 'https://a/x?size=3,4,https://a/y',
      posterFile: { url: 'https://a/x?size=3,4' },
    }
    // The comma inside `size=3,4` doesn't split the address, and the poster file repeats the first
    // one, so two pictures remain.
    expect(readRaceDetail({ ...event, currentRound }, '', NOW).rounds[0]).toMatchObject({
      venue: '珠海',
      driverScores: [{ driverName: '周野' }],
      detailPosterList: ['https://a/x?size=3,4', 'https://a/y'],
    })
  })

  // In turn: the asked round wins, then the current one, even over b, which is under way. An
  // unlisted current round is appended as the fourth, and without one the ongoing b is taken.
  it.each([
    ['c', { roundId: 'a' }, 2],
    ['gone', { roundId: 'a' }, 0],
    ['gone', { roundId: 'unlisted' }, 3],
    ['gone', undefined, 1],
  ])('asked for %s with the current round %j begin at %d', (asked, currentRound, index) => {
    expect(getDefaultRoundIndex(readRaceDetail({ ...event, currentRound }, asked, NOW), asked)).toBe(index)
  })
})
