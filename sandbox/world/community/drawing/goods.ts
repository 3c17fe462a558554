import { emojiBody } from '../../pictures'
import { SHAPES } from './goodsShapes'

type Shades = [light: string, dark: string]

const PAINTS: Record<string, Shades> = {
  black: ['#5a5f70', '#1b1d26'],
  white: ['#ffffff', '#c3c8d6'],
  red: ['#ff5f57', '#b3121f'],
  blue: ['#5b9bff', '#1c3f9e'],
  green: ['#86a877', '#36523a'],
  yellow: ['#f4f55a', '#b5c410'],
  silver: ['#eef1f6', '#9aa2b3'],
  brown: ['#c08552', '#69391b'],
}
const USUAL_PAINT: Record<string, string> = {
  fullHelmet: 'white',
  raincoat: 'yellow',
  pannier: 'silver',
  cover: 'silver',
  flask: 'green',
  gauge: 'red',
  phoneMount: 'red',
}

/** Emoji that are too bright for riding gear, and are tinted slate grey. */
const DYED = ['gloves', 'clutch-bag', 'backpack', 'headphone', 'flashlight', 'scarf']
const DYE = '.35 .45 .1 0 -.14 .35 .45 .1 0 -.11 .35 .45 .1 0 -.04 0 0 0 1 0'

/** The studio shot, one at an angle, a close-up, and one on a coloured ground. */
const VIEWS: { ground: Shades; transform: string }[] = [
  { ground: ['#f9fafc', '#e2e7f0'], transform: '' },
  { ground: ['#fff6ee', '#ffd9c2'], transform: 'rotate(-10 50 50) translate(0 -3)' },
  { ground: ['#f9fafc', '#e2e7f0'], transform: 'translate(-26 -14) scale(1.7)' },
  { ground: ['#eaf3ff', '#b5cdf2'], transform: 'translate(7 12) scale(.86)' },
]
export const VIEW_COUNT = VIEWS.length

const gradient = (id: string, [light, dark]: Shades) =>
  `<linearGradient id="${id}" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>`

const defs = (ground: Shades, paint: Shades) =>
  [
    gradient('ground', ground),
    gradient('paint', paint),
    gradient('rubber', ['#454956', '#14151b']),
    gradient('steel', ['#f6f8fb', '#8f98aa']),
    gradient('glass', ['#7fb2e8', '#1a2247']),
    `<filter id="dye" color-interpolation-filters="sRGB"><feColorMatrix values="${DYE}"/></filter>`,
    '<radialGradient id="shadow"><stop stop-color="#070c27" stop-opacity=".28"/><stop offset="1" stop-color="#070c27" stop-opacity="0"/></radialGradient>',
  ].join('')

/** "fullHelmet", or with a paint and a view "fullHelmet.red.2". Any name of the emoji set will do, too. */
export function goodsPicture(name: string): string | undefined {
  const [thing = '', paint = '', viewNumber = 0] = name.split('.')
  const emoji = emojiBody(thing)
  const body =
    SHAPES[thing] ??
    (emoji && `<g transform="scale(3.125)"${DYED.includes(thing) ? ' filter="url(#dye)"' : ''}>${emoji}</g>`)
  const view = VIEWS[Number(viewNumber)]
  const shades = PAINTS[paint || (USUAL_PAINT[thing] ?? 'black')]
  if (!body || !view || !shades) return undefined

  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="750" viewBox="-22 -24 144 144"><defs>${defs(view.ground, shades)}</defs><path fill="url(#ground)" d="M-22-24h144v144H-22z"/><ellipse fill="url(#shadow)" cx="50" cy="98" rx="46" ry="6"/><g transform="${view.transform}">${body}</g></svg>`
}

const PROMOTIONS: Record<string, { lines: string[]; thing: string; ground: Shades; paint: Shades }> = {
  helmets: {
    lines: ['NEW LIDS', 'Twin visor · VIP -10%'],
    thing: 'fullHelmet',
    ground: ['#0c1338', '#34418c'],
    paint: ['#fff', '#c3c8d6'],
  },
  care: {
    lines: ['CHAIN CARE', 'Clean and lube · ¥59'],
    thing: 'spray',
    ground: ['#0f4a45', '#3fa58f'],
    paint: ['#fff', '#fff'],
  },
  sunset: {
    lines: ['SUNSET RIDE', 'To the coast · Sign up now'],
    thing: 'fullHelmet',
    ground: ['#8a2a5c', '#ff9a4d'],
    paint: ['#fff', '#f3d9c8'],
  },
  touring: {
    lines: ['GO FAR', 'Touring gear · ¥150 off'],
    thing: 'pannier',
    ground: ['#b8400c', '#ff9a4d'],
    paint: ['#eef1f6', '#9aa2b3'],
  },
}

/** A banner of the mall. Its words are Latin, because a picture can't use the page's Chinese font. */
export function promotion(name: string): string | undefined {
  if (!PROMOTIONS[name]) return undefined
  const { lines, thing, ground, paint } = PROMOTIONS[name]
  const texts = `<g fill="#fff" font-family="sans-serif"><text x="44" y="162" font-size="54" font-weight="700">${lines[0]}</text><text x="46" y="208" font-size="26" opacity=".8">${lines[1]}</text></g>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="720" height="320" viewBox="0 0 720 320"><defs>${defs(ground, paint)}</defs><path fill="url(#ground)" d="M0 0h720v320H0z"/><circle fill="#fff" opacity=".1" cx="560" cy="160" r="190"/><g transform="translate(470 72) scale(1.8)">${SHAPES[thing]}</g>${texts}</svg>`
}
