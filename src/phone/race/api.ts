/*
 * Loads the race center's banners, season list and event details, and hands each reply to a reader
 * that builds the typed result. The banners fall back to an empty list, while the other two throw,
 * so their callers have to handle a failure.
 */
import { isRecord } from '@/kit/data'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { buildRaceEventConfig, type RaceBanner, type RaceEventConfig, readRaceBanners } from './events'
import { type RaceEventDetail, readRaceDetail } from './rounds'

/** Never rejects: a banner that can't be loaded is simply not shown. */
export async function loadRaceCenterBanner(channel = 'post-discover-top'): Promise<RaceBanner[]> {
  // A rejected request becomes `undefined`, which fails the check for code 200 just as an error
  // reply does.
  const reply = await requestQuietly('POST', BaseUrl.raceCenterBanner, { channel }).catch(() => undefined)
  return reply?.code === 200 ? readRaceBanners(reply.data) : []
}

export async function loadRaceCenterEvents(query: { season: string }): Promise<RaceEventConfig> {
  const { code, data } = await requestQuietly('POST', BaseUrl.raceCenterEvents, query)
  if (code !== 200) throw new Error('赛事列表接口返回异常')
  return buildRaceEventConfig(data)
}

export async function loadRaceCenterDetail(query: {
  eventId: string
  roundId?: string
}): Promise<RaceEventDetail> {
  const { code, data } = await requestQuietly('POST', BaseUrl.raceCenterDetail, query)
  // The details must also be an object, since `readRaceDetail` is given a record.
  if (code !== 200 || !isRecord(data)) throw new Error('详情接口返回异常')
  return readRaceDetail(data, query.roundId)
}
