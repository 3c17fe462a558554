/*
 * Paints the whole poster through the given brush, in a fixed space of 375 by 812 units.
 * `drawSharePoster` lays the background and then calls one function per area, all reading from the
 * same input. Their order matters because later strokes cover earlier ones: the statistics panel
 * overlaps the foot of the card. Nothing is loaded or awaited here, and the opaque background
 * hides whatever was on the canvas, so the same input can be drawn again.
 */
import { t } from '@/kit/text'
import type { IdentityCard } from '../identity/cards'
import type { Box, Brush, TextStyle } from './brush'

export const POSTER_W = 375
export const POSTER_H = 812

type Picture = HTMLImageElement | undefined

export interface PosterInput {
  /**
   * `icons` and `stats` are matched by index, so both need the same order. A picture may be
   * undefined, and its place then shows what lies beneath.
   */
  images: Record<'avatar' | 'medal' | 'tag' | 'emblem' | 'qr', Picture> & { icons: Picture[] }
  texts: { name: string; period: string }
  rank: { label: string; rank: string; percentileLabel: string }
  card: IdentityCard
  stats: { label: string; value: string; unit: string }[]
}

const BLUE = '#1650ff'
const NAVY = '#01123d'
const WHITE = '#ffffff'

export function drawSharePoster(brush: Brush, input: PosterInput): void {
  // The gradient's box is only 120 wide, so the colours run down the poster at a slight slant.
  brush.fill(
    [0, 0, POSTER_W, POSTER_H],
    0,
    brush.gradient([0, 0, 120, POSTER_H], ['#f4f9ff', '#a9cdff', '#e6f0ff']),
  )
  drawRider(brush, input)
  drawCard(brush, input)
  drawRank(brush, input)
  drawStats(brush, input)
  drawInvitation(brush, input)
}

function drawRider(brush: Brush, { images, texts }: PosterInput): void {
  // A radius of half the side makes a circle. The picture is inset by 1 unit, which leaves a white
  // rim, or the plain white disc if there is no avatar.
  brush.fill([20, 20, 36, 36], 18, WHITE)
  brush.stroke([20, 20, 36, 36], 18, '#000000', 1)
  brush.picture(images.avatar, [21, 21, 34, 34], 17)
  brush.text(texts.name, 65, 35.84, { size: 18, bold: true, color: NAVY, maxWidth: 290 })
  brush.text(texts.period, 65, 53.32, { size: 14, color: '#5e6475', maxWidth: 290 })
}

function drawCard(brush: Brush, { images, card }: PosterInput): void {
  const [light] = card.frame
  brush.fill([35, 70, 305, 602], 21, WHITE)
  // The gradient ends at 440 of the 500 units filled; the canvas carries its last colour on into
  // the lower right corner.
  brush.fill([41, 136, 293, 500], 16, brush.gradient([41, 136, 293, 440], card.frame))
  // Inset by 3 units, with the radius reduced from 16 to 13 to match, so the frame shows as an
  // even border. The picture ends at 600, beneath the panel that starts at 589.
  brush.picture(images.tag, [44, 139, 287, 461], 13)
  brush.picture(images.emblem, [112, 239, 151, 151])
  if (card.hasBadge) {
    brush.fill([58, 155, 50, 24], 8, brush.gradient([58, 155, 0, 24], card.frame))
    brush.text(card.level, 83, 173, { size: 16, bold: true, color: NAVY, align: 'center' })
  }
  brush.text(card.serial, 317, 171, { size: 11, color: light, align: 'right' })
  const centred = { align: 'center', maxWidth: 250 } as const
  brush.text(t('report.identity'), 187.5, 490, { ...centred, size: 11, color: '#ffffffb8' })
  brush.text(card.name, 187.5, 526, { ...centred, size: 30, bold: true, color: light })
  brush.text(card.brandCopy, 187.5, 554, { ...centred, size: 13, color: WHITE })
}

function drawRank(brush: Brush, { images, rank }: PosterInput): void {
  brush.picture(images.medal, [50, 81, 44, 44])
  // A gradient box without height makes the colours run straight from left to right.
  brush.fill([102, 82, 78, 16], 8, brush.gradient([102, 82, 78, 0], ['#0056ed', '#388dfc', '#0056ed']))
  brush.text(t('report.best'), 141, 94.18, {
    size: 11,
    bold: true,
    color: WHITE,
    align: 'center',
    maxWidth: 68,
  })
  brush.text(rank.label, 102, 121.6, { size: 20, bold: true, color: BLUE, maxWidth: 102 })
  brush.fill([210, 92, 1, 24], 0, '#d6deeb')
  drawRankLine(brush, 96.32, [t('report.poster.beforeRank'), rank.rank, t('report.poster.afterRank')])
  drawRankLine(brush, 117.32, [t('report.beats'), rank.percentileLabel, t('report.poster.afterShare')])
}

/** A figure between two words, aligned to the card's right edge. */
function drawRankLine(
  brush: Brush,
  baseline: number,
  [before = '', figure = '', after = '']: string[],
): void {
  const words: TextStyle = { size: 12, bold: true, color: '#72788c', align: 'right' }
  const parts: [string, TextStyle][] = [
    [after, words],
    [figure, { ...words, size: 14, color: BLUE }],
    [before, words],
  ]
  // The line is set from right to left, last word first. If that word is 24 wide, the figure ends
  // at 323 - 24 - 3 = 296. Each width has to be measured in the style its text is drawn in, or the
  // parts would overlap or drift apart.
  let right = 323
  for (const [text, style] of parts) {
    brush.text(text, right, baseline, style)
    right -= brush.width(text, style) + 3
  }
}

/** For the four cells in reading order, the corner that lies at the panel's own. */
const OUTER_CORNERS = [0, 1, 3, 2]

function drawStats(brush: Brush, { images, stats }: PosterInput): void {
  const { context } = brush
  // Shadows are measured in canvas pixels, whatever the scale.
  const scale = context.getTransform().a
  // Restored right after the panel, so that the cells and texts on it cast no shadow of their own.
  context.save()
  Object.assign(context, {
    shadowOffsetY: 3 * scale,
    shadowBlur: 16 * scale,
    shadowColor: 'rgba(22,85,164,0.25)',
  })
  brush.fill([16, 589, 343, 111], 24, '#eef4fe')
  context.restore()

  stats.slice(0, 4).forEach(({ label, value, unit }, index) => {
    // Cells of 164 by 48 stand 5 units apart in two columns. Index 3 lands at x 190, y 647.
    const [x, y] = [21 + 169 * (index % 2), 594 + 53 * Math.floor(index / 2)]
    // Corners count clockwise from the top left. The third cell lies at the lower left, so its
    // corner 3 gets 20 and the others 10.
    const radii = [0, 1, 2, 3].map((corner) => (corner === OUTER_CORNERS[index] ? 20 : 10))
    const figure = { size: 18, bold: true, color: '#3d3d3d' }
    brush.fill([x, y, 164, 48], radii, WHITE)
    brush.picture(images.icons[index], [x + 15, y + 12, 24, 24])
    brush.text(label, x + 47, y + 20.8, { size: 10, color: '#8591a9' })
    brush.text(value, x + 47, y + 42.84, figure)
    // The unit starts 3 units after the measured end of the value, so a longer figure pushes it to
    // the right.
    brush.text(unit, x + 50 + brush.width(value, figure), y + 42.84, { size: 12, color: figure.color })
  })
}

function drawInvitation(brush: Brush, { images }: PosterInput): void {
  const box: Box = [48, 716, 80, 80]
  brush.fill(box, 8, WHITE)
  brush.stroke(box, 8, '#4ba3fb', 0.8)
  // Inset by 3 units on each side, which keeps a white margin around the code.
  brush.picture(images.qr, [51, 719, 74, 74], 4)
  brush.text(t('report.brand'), 144, 751, { size: 22, bold: true, color: NAVY })
  brush.text(t('report.scan'), 144, 775, { size: 13, color: '#5e6475' })
}
