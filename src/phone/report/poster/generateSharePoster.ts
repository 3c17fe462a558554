/*
 * Gathers the words and pictures of a poster, draws them on a canvas that is never attached to the
 * page, and exports the result as a file. All pictures load at the same time, each under its own
 * time limit, and arrive as undefined if they fail. The drawing then runs twice around a wait for
 * the fonts, and only the second result is exported.
 */
import road from 'emoji:motorway'
import motorcycle from 'emoji:motorcycle'
import calendar from 'emoji:spiral-calendar'
import medal from 'emoji:sports-medal'
import stopwatch from 'emoji:stopwatch'
import { releaseAddress, viewableAddress } from '@/kit/files'
import { exportCanvas } from '@/kit/media'
import { loadPicture } from '@/kit/media/drawElement'
import { t } from '@/kit/text'
import { withTimeout } from '@/kit/timeout'
import { DEFAULT_AVATAR } from '@/phone/ui/rider/defaultAvatar'
import type { Rider } from '@/phone/ui/rider/useRider'
import { fmt, fmtInt, type RideReport } from '../model'
import { sharePeriodCopy } from '../period'
import { createBrush } from './brush'
import { drawSharePoster, POSTER_H, POSTER_W } from './drawSharePoster'

/**
 * Canvas pixels per logical unit: the file measures 750 by 1624, while the drawing code keeps to
 * 375 by 812.
 */
const POSTER_SCALE = 2
const PRELOAD_TIMEOUT_MS = 6000

export interface PosterContent {
  report: RideReport
  year: string
  rider: Rider
  qr: string
}

/** Undefined when it fails or is slow: the poster does without it. */
const within = <T>(loading: Promise<T>) => withTimeout(loading, PRELOAD_TIMEOUT_MS).catch(() => undefined)

/**
 * The address is released when the loading itself ends, well or badly. After a timeout the loading
 * may still be running, so the release waits for it.
 */
function preload(path: string): Promise<HTMLImageElement | undefined> {
  return within(
    viewableAddress(path).then((address) => loadPicture(address).finally(() => releaseAddress(address))),
  )
}

function wordsOf({ report, year, rider }: PosterContent) {
  // Undefined for a report without rankings, which puts "--" in place of both figures. A rank of 0
  // means none and shows as "--" too.
  const best = report.rankGrid.find(({ isBest }) => isBest)
  return {
    texts: { name: rider.nickName || t('common.rider'), period: sharePeriodCopy(report.days, year) },
    rank: {
      label: t(`report.metric.${report.bestCoreKey}`),
      rank: String(best?.rankNum || '--'),
      percentileLabel: best ? `${best.pctText}%${best.pctPlus ? '+' : ''}` : '--',
    },
    stats: [
      { label: t('report.metric.mileage'), value: fmt(report.metrics.totalMileageKm), unit: 'km' },
      { label: t('report.poster.duration'), value: fmt(report.hours), unit: 'h' },
      {
        label: t('report.poster.count'),
        value: fmtInt(report.metrics.rideCount),
        unit: t('report.unit.rides', { count: report.metrics.rideCount }),
      },
      {
        label: t('report.poster.days'),
        value: fmtInt(report.rideDays),
        unit: t('report.unit.days', { count: report.rideDays }),
      },
    ],
  }
}

/** Draws the poster and returns the path of its file. */
export async function generateSharePoster(content: PosterContent): Promise<string> {
  const { report, rider } = content
  const card = report.identityCard
  const words = wordsOf(content)
  const { fontFamily } = getComputedStyle(document.body)
  // A picture the rider chose comes first, then the one in the report, and the default only if
  // there is neither.
  const avatarSrc = rider.avatar === DEFAULT_AVATAR ? report.avatar || DEFAULT_AVATAR : rider.avatar
  // The order is a contract with the destructuring below: five named pictures, then the icons in
  // the order of `stats`, namely distance, duration, rides and days.
  const sources = [avatarSrc, medal, card.art, card.emblem, content.qr, road, stopwatch, motorcycle, calendar]

  const canvas = document.createElement('canvas')
  canvas.width = POSTER_W * POSTER_SCALE
  canvas.height = POSTER_H * POSTER_SCALE
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No memory for a picture of this size')
  context.scale(POSTER_SCALE, POSTER_SCALE)
  const brush = createBrush(context, fontFamily)

  // The default avatar is loaded only if the first one came back undefined, and after all the
  // others have settled, so it can add another six seconds.
  const [avatar = await preload(DEFAULT_AVATAR), medalPicture, tag, emblem, qr, ...icons] = await Promise.all(
    sources.map(preload),
  )
  const input = { ...words, card, images: { avatar, medal: medalPicture, tag, emblem, qr, icons } }
  // The font comes in subsets, and only drawing a character asks for its subset.
  drawSharePoster(brush, input)
  // Limited like the pictures: if the fonts don't settle in time, the poster is drawn with those
  // at hand.
  await within(document.fonts.ready)
  drawSharePoster(brush, input)
  return exportCanvas(canvas)
}
