/*
 * Draws goods pictures and advert banners as SVG text. `goodsPicture` splits a dotted name into
 * thing, paint and view, while `promotion` looks up a campaign and picks its language. Both place
 * a shape on a ground and prepend the `defs` whose gradients the shapes refer to. For a name they
 * do not know, both return undefined.
 */
import { emojiBody, FACE, motorcycle } from '../../pictures'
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
/**
 * Used when the name gives no paint. Things not listed here come out black.
 */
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
/**
 * A colour matrix of four rows. The first three weigh red, green and blue alike, which yields
 * grey; their last numbers then darken red by .14 and green by .11 but blue by just .04, so the
 * grey turns bluish. The fourth row keeps the transparency.
 */
const DYE = '.35 .45 .1 0 -.14 .35 .45 .1 0 -.11 .35 .45 .1 0 -.04 0 0 0 1 0'

/** The studio shot, one at an angle, a close-up, and one on a coloured ground. */
const VIEWS: { ground: Shades; transform: string }[] = [
  { ground: ['#f9fafc', '#e2e7f0'], transform: '' },
  { ground: ['#fff6ee', '#ffd9c2'], transform: 'rotate(-10 50 50) translate(0 -3)' },
  { ground: ['#f9fafc', '#e2e7f0'], transform: 'translate(-26 -14) scale(1.7)' },
  { ground: ['#eaf3ff', '#b5cdf2'], transform: 'translate(7 12) scale(.86)' },
]
/**
 * View numbers run from 0 to one less than this.
 */
export const VIEW_COUNT = VIEWS.length

const gradient = (id: string, [light, dark]: Shades) =>
  `<linearGradient id="${id}" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>`

/**
 * The shapes refer to these ids by name, so renaming one means changing it in both places. Just
 * `ground` and `paint` differ from picture to picture.
 */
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
  // Parts can be left empty: "pannier..2" is the usual silver one in view 2.
  const [thing = '', paint = '', viewNumber = 0] = name.split('.')
  const emoji = emojiBody(thing)
  const body =
    SHAPES[thing] ??
    (emoji && `<g transform="scale(3.125)"${DYED.includes(thing) ? ' filter="url(#dye)"' : ''}>${emoji}</g>`)
  // Undefined for a number past the last view and for text that is no number.
  const view = VIEWS[Number(viewNumber)]
  const shades = PAINTS[paint || (USUAL_PAINT[thing] ?? 'black')]
  if (!body || !view || !shades) return undefined

  // The view box leaves a margin of at least 20 around the square of 100, giving turned and
  // enlarged views some room. Ground and shadow lie outside the transformed group and so stay put.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="750" viewBox="-22 -24 144 144"><defs>${defs(view.ground, shades)}</defs><path fill="url(#ground)" d="M-22-24h144v144H-22z"/><ellipse fill="url(#shadow)" cx="50" cy="98" rx="46" ry="6"/><g transform="${view.transform}">${body}</g></svg>`
}

type Lines = [title: string, note: string]

/**
 * `picture` separates its paint with a colon, unlike the dotted names above, and having a paint
 * means a motorcycle.
 */
const PROMOTIONS: Record<string, { zh: Lines; en: Lines; picture: string; ground: Shades; paint?: Shades }> =
  {
    helmets: {
      zh: ['新款全盔上市', '双镜片 · 会员九折'],
      en: ['New helmets', 'Twin visor · 10% off'],
      picture: 'fullHelmet',
      ground: ['#0c1338', '#34418c'],
    },
    care: {
      zh: ['保养季', '工具八折，链条清洁 ¥59'],
      en: ['Care season', 'Tools 20% off · ¥59 lube'],
      picture: 'spray',
      ground: ['#0f4a45', '#3fa58f'],
    },
    sunset: {
      zh: ['追着晚霞去海边', '周六傍晚出发 · 报名中'],
      en: ['Sunset ride', 'Saturday, to the coast'],
      picture: 'motorcycle:red',
      ground: ['#8a2a5c', '#ff9a4d'],
    },
    touring: {
      zh: ['装好就出发', '摩旅装备立减 ¥150'],
      en: ['Pack and go', 'Touring gear · ¥150 off'],
      picture: 'pannier',
      ground: ['#b8400c', '#ff9a4d'],
      paint: ['#eef1f6', '#9aa2b3'],
    },
    mountains: {
      zh: ['从零开始的山路课', '6 节 · 第一节免费'],
      en: ['Mountain roads', 'From zero in 6 lessons'],
      picture: 'motorcycle:orange',
      ground: ['#173b57', '#4f93b8'],
    },
    forest: {
      zh: ['森野绿 到店', '巡山 450 新配色'],
      en: ['Forest green', 'The new look of the 450'],
      picture: 'motorcycle:green',
      ground: ['#16382f', '#5c9c7c'],
    },
    projection: {
      zh: ['导航更清晰', '追风 500 仪表升级'],
      en: ['Clearer navigation', 'Update your display'],
      picture: 'phoneMount',
      ground: ['#241a52', '#6d5bd0'],
    },
    rain: {
      zh: ['雨天过弯', '先学会看地面'],
      en: ['Wet corners', 'Read the road first'],
      picture: 'umbrella-with-rain-drops',
      ground: ['#1c2a44', '#5f7fa8'],
    },
  }

/** The motorcycle of a paint, one of the goods, or an emoji, on a square of 200. */
function advertised(picture: string): string {
  // With a paint, the drawing's own width and height give way to a position and size: 138 high at
  // y 31 is centred in 200. Goods of 100 grow to 190, and an emoji body of 32 would reach 192.
  const [name = '', paint = ''] = picture.split(':')
  if (paint)
    return (motorcycle(paint) ?? '').replace(
      /width="\d+" height="\d+"/,
      'x="-8" y="31" width="200" height="138"',
    )
  return SHAPES[name]
    ? `<g transform="scale(1.9)">${SHAPES[name]}</g>`
    : `<g transform="scale(6)">${emojiBody(name)}</g>`
}

/** A banner with its words in the reader's language. */
export function promotion(name: string, isEnglish = false): string | undefined {
  if (!PROMOTIONS[name]) return undefined
  const { zh, en, picture, ground, paint = ['#fff', '#c3c8d6'] } = PROMOTIONS[name]
  const [title, note] = isEnglish ? en : zh
  // A Chinese title of eight characters takes about 368 at size 46 and ends near 446, just before
  // the picture at 460. Longer ones would run across it.
  const texts = `<g fill="#fff" font-family="${FACE}"><text x="78" y="158" font-size="46" font-weight="700">${title}</text><text x="80" y="208" font-size="27" opacity=".85">${note}</text></g>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="720" height="320" viewBox="0 0 720 320"><defs>${defs(ground, paint)}</defs><path fill="url(#ground)" d="M0 0h720v320H0z"/><circle fill="#fff" opacity=".1" cx="570" cy="160" r="180"/><g transform="translate(460 65)">${advertised(picture)}</g>${texts}</svg>`
}
