/*
 * Turns an event's raw record into the rounds and standings that can be shown. `readRaceDetail`
 * strips unset fields from the rows, reads each with `readRound`, works in the separately sent
 * current round and sorts last. `getDefaultRoundIndex` and `scoreItems` take its result, so an
 * index holds only for the sorted `rounds`. One `now` serves a whole reading, so that its statuses
 * are all judged at the same moment.
 */
import { asNumber, asRecords, type DataRecord, isRecord } from '@/kit/data'
import { t } from '@/kit/text'
import { firstImage, firstText, imageList, statusOf } from './values'

/**
 * `position` counts from 0 and replaces a rank that is missing or 0, so the first rider in the
 * list becomes number 1. `scheduleRankNo` stays text, because an empty one is shown as "--".
 */
function readDriverScore(row: DataRecord, position: number) {
  return {
    driverName: firstText(row.driverName, '--'),
    driverNo: firstText(row.driverNo),
    teamName: firstText(row.teamName),
    nationality: firstText(row.nationality),
    remark: firstText(row.remark),
    avatar: firstImage(row.avatar),
    rankNo: asNumber(row.rankNo) || position + 1,
    /** The rider's total and rank in the season. */
    scheduleScore: asNumber(row.scheduleScore),
    scheduleRankNo: firstText(row.scheduleRankNo),
  }
}

/**
 * A maker without a name or rank is numbered by its place in the list, starting from 1.
 */
function readTeamScore(row: DataRecord, position: number) {
  return {
    manufacturerName: firstText(row.manufacturerName, row.teamName, t('race.team', { number: position + 1 })),
    rankNo: asNumber(row.rankNo) || position + 1,
    score: asNumber(row.score),
    remark: firstText(row.remark),
  }
}

/** Without the fields that the back-end has nothing for, so that they hide neither the event's nor the listed round's. */
const known = (row: DataRecord): DataRecord =>
  Object.fromEntries(Object.entries(row).filter(([, value]) => value !== null && value !== ''))

/** A round without standings of its own shows the event's, unless it is still to come. */
function readRound(row: DataRecord, position: number, event: DataRecord, now: number) {
  const [startTime, endTime] = [firstText(row.startTime), firstText(row.endTime)]
  const status = statusOf(firstText(row.status), startTime, endTime, now)
  // This asks whether a field is there, not what it holds: an empty list counts as the round's
  // own, while null and "" were already dropped by `known`. A single field is enough, so a round
  // with only riders doesn't borrow the event's makers.
  const hasOwnStandings = ['driverScores', 'teamScores', 'scoreNotice'].some((field) => field in row)
  const standings = hasOwnStandings || status === 'upcoming' ? row : event
  const defaultName = t('race.round', { number: position + 1 })
  const details = imageList(row.detailPosterList)
  // The two fields are alternatives: the first that yields a picture is used. The poster file is
  // added to them below, and the `Set` drops it if it repeats one.
  const posters = [row.posterUrlList, row.posterUrl].map(imageList).find((list) => list.length) ?? []
  return {
    roundId: firstText(row.roundId, row.id, `round-${position + 1}`),
    roundName: firstText(row.roundName, row.siteName, defaultName),
    siteName: firstText(row.siteName, row.roundName, defaultName),
    country: firstText(row.country),
    city: firstText(row.city),
    venue: firstText(row.venue, row.venueName),
    startTime,
    endTime,
    status,
    trackName: firstText(row.trackName, row.track),
    trackLength: firstText(row.trackLength, row.length),
    venueDesc: firstText(row.venueDesc, row.desc),
    venueMapUrl: firstImage(row.venueMapUrl, row.venueMapImage),
    heroImage: firstImage(row.heroImage, row.roundBannerImageUrl, row.roundImageUrl),
    displayOrder: asNumber(firstText(row.displayOrder, row.siteSort, row.sortNo, row.roundNo), position + 1),
    detailPosterList: details.length ? details : [...new Set([...posters, ...imageList(row.posterFile)])],
    scoreNotice: firstText(row.scoreNotice),
    driverScores: asRecords(standings.driverScores).map(readDriverScore),
    teamScores: asRecords(standings.teamScores).map(readTeamScore),
  }
}
export type RaceRound = ReturnType<typeof readRound>

/** `askedRoundId` tells which round a `currentRound` without an id is. */
export function readRaceDetail(data: DataRecord, askedRoundId = '', now = Date.now()) {
  // `rows` and `rounds` share their positions until the final sort, and the merge below relies on
  // that.
  const rows = asRecords(data.rounds).map(known)
  const rounds = rows.map((row, position) => readRound(row, position, data, now))
  let currentRoundId = ''

  // The current round comes a second time, in more detail. It may also be missing from the list.
  if (isRecord(data.currentRound)) {
    const details = known(data.currentRound)
    const wantedId = firstText(details.roundId, details.id, askedRoundId)
    const index = rounds.findIndex(({ roundId }) => roundId === wantedId)
    // An unlisted round goes after the last one. With three rounds its position is 3, so there is
    // no row to merge, and by default it is named and ordered as the fourth.
    const position = index < 0 ? rounds.length : index
    // The raw rows are merged, not the finished rounds, so that status, posters and fallbacks are
    // worked out anew from both. Details win over the listed row.
    const current = readRound({ ...rows[position], ...details }, position, data, now)
    const listed = rounds[position]
    // An empty list in the details overrides the row's in the merge, so the standings read earlier
    // are put back.
    if (listed && !current.driverScores.length) current.driverScores = listed.driverScores
    if (listed && !current.teamScores.length) current.teamScores = listed.teamScores
    // A record with nothing set must not add a blank round. If it matched no listed round either,
    // `currentRoundId` is a made-up one such as "round-4", and the choice of a default round moves
    // on.
    if (Object.keys(details).length) rounds[position] = current
    currentRoundId = current.roundId
  }

  return {
    season: firstText(data.season, data.year),
    mainTitle: firstText(data.mainTitle, data.title, data.eventName),
    subTitle: firstText(data.subTitle, data.subtitle, data.eventType),
    eventDesc: firstText(data.eventDesc, data.description),
    heroImage: firstImage(data.heroImage, data.coverImage),
    rounds: rounds.sort((one, other) => one.displayOrder - other.displayOrder),
    currentRoundId,
  }
}
export type RaceEventDetail = ReturnType<typeof readRaceDetail>

/** The round that was asked for; else the current one, the first under way, the next to come, the first. */
export function getDefaultRoundIndex({ rounds, currentRoundId }: RaceEventDetail, askedRoundId = ''): number {
  // In order of preference; each entry is an index, or -1 where no round fits.
  const candidates = [
    ...[askedRoundId, currentRoundId].map((id) => rounds.findIndex(({ roundId }) => roundId === id)),
    ...['ongoing', 'upcoming'].map((wanted) => rounds.findIndex(({ status }) => status === wanted)),
  ]
  // An index of 0 is a valid find, hence the comparison. The result is also 0 when there are no
  // rounds at all, so the round at that index may be undefined.
  return candidates.find((index) => index >= 0) ?? 0
}

export interface ScoreItem {
  type: 'team' | 'driver'
  rankNo: number
  avatar: string
  /** Stands in for a missing avatar. */
  identityText: string
  name: string
  metaText: string
  totalText: string
  roundText: string
}

/** The manufacturers first, then the riders. */
export function scoreItems({ teamScores, driverScores }: RaceRound): ScoreItem[] {
  const teams = teamScores.map(({ manufacturerName, score, rankNo, remark }): ScoreItem => ({
    type: 'team',
    rankNo,
    avatar: '',
    identityText: t('race.makerSign'),
    name: manufacturerName,
    metaText: t('race.makers'),
    totalText: t('race.total', { score, rank: rankNo }),
    roundText: remark,
  }))
  // `driverNo` and `rankNo` are taken out by name because each is used twice or may stand in for
  // the other: a rider without a number shows the rank instead.
  const drivers = driverScores.map(({ driverNo, rankNo, ...driver }): ScoreItem => ({
    type: 'driver',
    rankNo,
    avatar: driver.avatar,
    identityText: driverNo || String(rankNo),
    name: driver.driverName,
    metaText: [driver.teamName, driverNo && `#${driverNo}`, driver.nationality].filter(Boolean).join(' · '),
    totalText: t('race.total', { score: driver.scheduleScore, rank: driver.scheduleRankNo || '--' }),
    roundText: driver.remark,
  }))
  return [...teams, ...drivers]
}
