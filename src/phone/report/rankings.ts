import { asRecord, asText, type DataRecord, isRecord } from '@/kit/data'
import { number, optionalNumber, record } from '@/kit/fields'

/** In the order that decides a tie. */
const CORE_METRICS = ['mileage', 'rideDays', 'rideCount', 'rideDuration'] as const
export type CoreMetric = (typeof CORE_METRICS)[number]
type Metric = CoreMetric | 'maxLeanAngle' | 'leanCount'

/** How each metric's fields begin in the flat form of the rankings. */
const FLAT_PREFIXES: Record<Metric, string> = {
  mileage: 'totalMileage',
  rideDays: 'totalRideDays',
  rideCount: 'totalRideCount',
  rideDuration: 'totalRideDuration',
  maxLeanAngle: 'maxLeanAngle',
  leanCount: 'leanCount',
}

const HINT_FIELDS = ['bestMetricKey', 'bestRankMetric', 'bestRankingMetric', 'bestMetric', 'bestMetricName']
const HINT_WORDS: Record<CoreMetric, string[]> = {
  mileage: ['mileage', 'totalmileage', 'km', 'distance'],
  rideDays: ['ridedays', 'days', 'day'],
  rideCount: ['ridecount', 'count', 'times'],
  rideDuration: ['rideduration', 'duration', 'time', 'minutes', 'mins'],
}

/** `value` is the rider's figure; `rank` is 0 when it is missing; `percentile` is the share of riders beaten. */
const readRankEntry = record({
  value: optionalNumber,
  rank: (rank) => Math.max(0, number(rank)),
  percentile: number,
})
export type RankEntry = ReturnType<typeof readRankEntry>

export interface Rankings {
  participantCount: number
  of(metric: Metric): RankEntry
}

/** Reads `rankings` when it is complete, or else the flat `ranking`. */
export function readRankings({ rankings, ranking }: DataRecord): Rankings | undefined {
  if (isRecord(rankings) && CORE_METRICS.every((metric) => rankings[metric])) {
    return {
      participantCount: number(rankings.participantVehicleCount),
      of: (metric) => readRankEntry(rankings[metric]),
    }
  }
  if (!isRecord(ranking)) return undefined
  return {
    participantCount: number(ranking.totalUserCount),
    of(metric) {
      const prefix = FLAT_PREFIXES[metric]
      return readRankEntry({ rank: ranking[`${prefix}Rank`], percentile: ranking[`${prefix}Percentile`] })
    },
  }
}

/** The metric with the best rank; without ranks the one that the back-end hints at, or the best percentile. */
export function bestCoreKey(report: DataRecord): CoreMetric {
  const rankings = readRankings(report)
  const entries = CORE_METRICS.flatMap((key) => (rankings ? [{ key, ...rankings.of(key) }] : []))
  const byPercentile = entries.toSorted((one, other) => other.percentile - one.percentile)
  const [bestRanked] = byPercentile.filter(({ rank }) => rank).sort((one, other) => one.rank - other.rank)

  const hints = [report, asRecord(report.rankings)].flatMap((source) =>
    HINT_FIELDS.map((field) => source[field]),
  )
  const hint = asText(hints.find(Boolean)).trim().toLowerCase()
  const hinted = CORE_METRICS.find((key) => HINT_WORDS[key].includes(hint))
  return bestRanked?.key ?? hinted ?? byPercentile[0]?.key ?? 'mileage'
}

export function rankGrid(report: DataRecord) {
  const rankings = readRankings(report)
  if (!rankings) return []
  const best = bestCoreKey(report)
  return CORE_METRICS.map((key) => {
    const { rank, percentile } = rankings.of(key)
    const pctPlus = percentile >= 99.9
    return {
      key,
      isBest: key === best,
      rankNum: rank,
      pctText: pctPlus ? '99.9' : percentile.toFixed(1),
      pctPlus,
    }
  })
}
