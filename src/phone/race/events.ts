import { asNumber, asRecord, asRecords, type DataRecord } from '@/kit/data'
import { texts } from '@/kit/fields'
import { t } from '@/kit/text'
import { firstImage, firstText, periodText, statusOf, timeOf } from './values'

export const RACE_CENTER_DEFAULT_YEAR = String(new Date().getFullYear())

/** The category tabs: all events, those of our own team, and the international ones. */
export const RACE_CATEGORIES = ['all', 'lf', 'wsbk']

/** How the back-end's titles name our own team, and its entry in an event. */
const OWN_TEAM = '岚峰'
export const OWN_ENTRY = '岚峰参赛'

/** The mark of our own entry comes in Chinese in every language. */
export const subtitleText = (subtitle = ''): string =>
  subtitle === OWN_ENTRY ? t('race.category.lf') : subtitle

function readRaceEvent(row: DataRecord) {
  const category = firstText(row.category, row.eventType, row.eventName, row.title).toLowerCase()
  const [start, end] = [firstText(row.periodStart), firstText(row.periodEnd)]
  const cover = firstImage(row.cover, row.coverImageUrl, row.coverImage, row.hero)
  return {
    id: firstText(row.eventId, row.id),
    title: firstText(row.title, row.mainTitle, row.eventName),
    subtitle: firstText(row.subtitle, row.subTitle, row.eventType),
    category: /wsbk|国际/.test(category) ? 'wsbk' : category,
    period: periodText(start, end, firstText(row.period)),
    status: statusOf(firstText(row.status, row.roundStatus, row.currentRoundStatus), start, end, Date.now()),
    cover,
    hero: firstImage(row.hero, row.heroImage, cover),
    metrics: texts(row.metrics),
    season: firstText(row.season, row.year, RACE_CENTER_DEFAULT_YEAR),
    currentRoundId: firstText(row.currentRoundId, row.roundId),
  }
}
export type RaceEvent = ReturnType<typeof readRaceEvent>

export interface RaceEventConfig {
  /** The seasons, newest first; some may have no events here. */
  years: string[]
  events: RaceEvent[]
}

export const RACE_CENTER_EMPTY_CONFIG: RaceEventConfig = { years: [], events: [] }

/** Reads a list of events, or a record with `list` and `years`. */
export function buildRaceEventConfig(data: unknown): RaceEventConfig {
  const { list = data, years } = asRecord(data)
  const events = asRecords(list).map(readRaceEvent)
  const seasons = new Set([...texts(years), ...events.map(({ season }) => season)].filter(Boolean))
  return { years: [...seasons].sort((one, other) => Number(other) - Number(one)), events }
}

export function isInCategory({ title, subtitle, category }: RaceEvent, key: string): boolean {
  if (key === 'lf') return title.includes(OWN_TEAM) || subtitle.includes(OWN_TEAM)
  return key === 'all' || key === category
}

export function featuredEvent(events: RaceEvent[]): RaceEvent | undefined {
  return events.find(({ status }) => status === 'ongoing') ?? events[0]
}

function readRaceBanner(row: DataRecord) {
  return {
    id: firstText(row.bannerId, row.id),
    eventId: firstText(row.eventId),
    roundId: firstText(row.roundId),
    title: firstText(row.bannerTitle, row.title),
    subTitle: firstText(row.bannerSubTitle, row.subTitle),
    actionText: firstText(row.actionText),
    /** "" leaves it to the views' own picture. */
    image: firstImage(
      row.bannerImageUrl,
      row.bannerImage,
      row.image,
      row.imageUrl,
      row.roundImageUrl,
      row.roundBannerImageUrl,
    ),
  }
}
export type RaceBanner = ReturnType<typeof readRaceBanner>

/** The banners that are enabled, online now and identified. `data` is a list, a record with `list`, or one row. */
export function readRaceBanners(data: unknown, now = Date.now()): RaceBanner[] {
  return asRecords([asRecord(data).list ?? data].flat())
    .filter((row) => asNumber(row.enabled) === 1 || row.enabled === true)
    .filter((row) => !(timeOf(row.onlineStartTime) > now || timeOf(row.onlineEndTime) < now))
    .map(readRaceBanner)
    .filter(({ id, eventId, roundId }) => id || eventId || roundId)
}
