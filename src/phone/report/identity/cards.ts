/*
 * Works out which identity card a report earns and draws its background as an SVG. `identityCard`
 * settles the number first, since level, texts, emblem and art all follow from it, and passes the
 * frame's light colour on to `cardArt`. The art is computed from the number alone, without real
 * randomness, so a card looks the same each time.
 */
import { asRecord, asText, type DataRecord } from '@/kit/data'
import { svgPicture } from '@/kit/media/svg'
import { t } from '@/kit/text'
import { EMBLEMS } from './emblems'

/** From rare to common: the last card of each level, and the colours of its frame. */
const LEVELS = [
  { level: 'SSR', lastCard: 8, frame: ['#fff3c4', '#e0a22e'] },
  { level: 'SR', lastCard: 20, frame: ['#f3e6ff', '#a884f5'] },
  { level: 'R', lastCard: 40, frame: ['#e3f2ff', '#6fa9ee'] },
  { level: 'N', lastCard: 55, frame: ['#f4f6fa', '#a9b2c4'] },
] as const

/** The glow behind the emblem, the middle tone and the ground. The cards take them in turn. */
const PALETTES = [
  ['#ffc75c', '#b8371f', '#2a0d24'],
  ['#8ff0d0', '#0f7a78', '#04222f'],
  ['#ffb3d9', '#7a34b8', '#170d3d'],
  ['#9fdcff', '#1c56d6', '#071447'],
  ['#ffb48a', '#b0275f', '#260c33'],
  ['#c4c9ff', '#4338b8', '#0b0d33'],
  ['#e2f79a', '#27824a', '#06261f'],
] as const

/** A report's card. One that we don't know shows card 1, without its saying. */
export function identityCard(report: DataRecord) {
  const nested = asRecord(report.identityCard)
  // Without any id this is NaN, which finds no emblem and so leads to card 1, as 0 does.
  const named = parseInt(
    asText(report.identityCardId || report.seasonIdentityCardId || report.seasonCardId || nested.id),
    10,
  )
  const isKnown = EMBLEMS[named - 1] !== undefined
  const id = isKnown ? named : 1
  const override = asText(report.identityCardLevel || nested.level)
    .trim()
    .toUpperCase()
  // A level named by the report wins, and its frame comes with it. An unknown one is ignored and
  // the number decides: card 21 is past 8 and 20 but within 40, so it is R. This needs `LEVELS` in
  // ascending order of `lastCard`.
  const { level, frame } =
    LEVELS.find(({ level }) => level === override) ??
    LEVELS.find(({ lastCard }) => id <= lastCard) ??
    LEVELS[0]
  return {
    id,
    level,
    hasBadge: level !== 'R',
    frame,
    serial: `No.${String(id).padStart(2, '0')} / ${EMBLEMS.length}`,
    name: t(`identity.${id}`),
    brandCopy: isKnown ? t(`identity.${id}.copy`) : '',
    emblem: EMBLEMS[id - 1] ?? '',
    art: cardArt(id, frame[0]),
  }
}
export type IdentityCard = ReturnType<typeof identityCard>

/** What lies behind the emblem, 300 by 420. Colours, rays, stars and ridge differ from card to card. */
function cardArt(id: number, lineColor: string): string {
  // Card 7 takes the last palette and card 8 the first again.
  const [glow, tone, ground] = PALETTES[(id - 1) % PALETTES.length] ?? PALETTES[0]
  const scatter = (index: number, range: number) =>
    Math.round(Math.abs(Math.sin(id * 12.9 + index * 78.2) * 9973) % range)
  const repeat = (length: number, draw: (index: number) => string) =>
    Array.from({ length }, (_, index) => draw(index)).join('')

  // Gives 12, 16, 20 or 24 rays; card 1 has 16, which are 22.5 degrees apart.
  const rayCount = 12 + (id % 4) * 4
  const rays = repeat(
    rayCount,
    (index) => `<path d="m150 160-20-330h40z" transform="rotate(${(index * 360) / rayCount} 150 160)"/>`,
  )
  // The offsets 20 and 40 keep the 14 indexes for place and size apart, so that x, y and scale
  // don't move together.
  const stars = repeat(14, (index) => {
    const place = `translate(${14 + scatter(index, 272)} ${40 + scatter(index + 20, 210)}) scale(${0.4 + scatter(index + 40, 8) / 10})`
    return `<path d="M0-6Q1-1 6 0 1 1 0 6-1 1-6 0-1-1 0-6" transform="${place}"/>`
  })
  // Eight points, 43 apart, end at x = 301, just past the right edge. `top` also feeds `scatter`,
  // so the two ridges get different outlines.
  const ridge = (top: number) =>
    `M0 420${repeat(8, (index) => `L${index * 43} ${top + (index % 2) * 22 + scatter(index + top, 20)}`)}V420z`

  // Later shapes cover earlier ones, so the solid front ridge must come last.
  return svgPicture(`<svg xmlns="http://www.w3.org/2000/svg" width="900" height="1260" viewBox="0 0 300 420">
<radialGradient id="a" cx="150" cy="160" r="250" gradientUnits="userSpaceOnUse">
<stop stop-color="${glow}"/><stop offset=".45" stop-color="${tone}"/><stop offset="1" stop-color="${ground}"/>
</radialGradient>
<path d="M0 0h300v420H0z" fill="url(#a)"/><g fill="#fff" opacity=".07">${rays}</g>
<g fill="${lineColor}" opacity=".8">${stars}</g>
<g fill="none" stroke="${lineColor}"><circle cx="150" cy="160" r="96" fill="#fff" fill-opacity=".1" stroke-opacity=".6"/>
<circle cx="150" cy="160" r="106" stroke-width="5" stroke-dasharray="1 7.3" opacity=".55"/></g>
<path d="${ridge(236)}" fill="${ground}" opacity=".55"/><path d="${ridge(264)}" fill="${ground}"/>
</svg>`)
}
