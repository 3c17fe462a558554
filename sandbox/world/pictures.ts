/*
 * Draws SVG pictures as strings, either from emoji bodies that are recoloured or set on a ground,
 * or as landscapes made of random curves. The emoji data is loaded once, at first need, and shared
 * by the functions that use it. Random choices are seeded with the picture's name, so a name keeps
 * its look. A paint or emoji that is not known gives undefined from the functions that build a
 * whole picture, while the bare body falls back to an empty string.
 */
import { createRequire } from 'node:module'
import type { IconifyJSON } from '@iconify-json/fluent-emoji'
import { Random } from './random'

/**
 * An ES module has no `require` of its own; this one loads the JSON synchronously, so the drawing
 * functions need not be async.
 */
const load = createRequire(import.meta.url)
let emoji: IconifyJSON | undefined

/** How each paint is made from the red one: its hue, and factors for saturation and lightness. */
const PAINTS: Record<string, { hue: number; colour: number; light: number }> = {
  red: { hue: 0, colour: 1, light: 1 },
  orange: { hue: 28, colour: 1.05, light: 1.02 },
  green: { hue: 165, colour: 0.6, light: 0.75 },
  blue: { hue: 222, colour: 0.85, light: 0.95 },
  white: { hue: 225, colour: 0.12, light: 1.5 },
  black: { hue: 255, colour: 0.12, light: 0.42 },
  grey: { hue: 225, colour: 0.08, light: 1.15 },
}

/** The words in a picture use the phone's own Chinese font. */
export const FACE = "'Noto Sans SC','Noto Sans CJK SC','PingFang SC',sans-serif"

export function motorcycle(paint: string): string | undefined {
  const change = PAINTS[paint]
  if (!change) return undefined
  // Colours occur in two forms: hex values, and filter matrices that hold red, green and blue as
  // the fifth number of their rows. Both have to be repainted, or the shading would stay red on a
  // blue motorcycle.
  const body = emojiBody('motorcycle')
    .replace(/#[0-9A-F]{6}\b/gi, (hex) => {
      // `start` counts from after the '#': for #FF8000, positions 1, 3 and 5 give 1, 0.502 and 0.
      const part = (start: number) => parseInt(hex.slice(start, start + 2), 16) / 255
      return `rgb(${repaint([part(1), part(3), part(5)], change).map((value) => Math.round(value * 255))})`
    })
    .replace(/0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+)/g, (_, red, green, blue) => {
      // Matrix values already run from 0 to 1, so they need no scaling, unlike the hex pairs.
      const shade = repaint([Number(red), Number(green), Number(blue)], change)
      return shade.map((value) => `0 0 0 0 ${value.toFixed(3)}`).join(' ')
    })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="870" height="600" viewBox="1.6 10.6 29 20">${body}</svg>`
}

/** Only reds change: tyres, chrome, lamps and the windscreen keep their colours. */
function repaint(rgb: [number, number, number], change: { hue: number; colour: number; light: number }) {
  const [hue, saturation, lightness] = toHsl(rgb)
  // Red lies on both sides of hue 0, from 322 up to 360 and from 0 to 17, so the test names the
  // range in between as the one to leave alone.
  if (saturation < 0.45 || (hue > 17 && hue < 322)) return rgb
  // The cap matters for white, whose factor is 1.5: a lightness of 0.8 would become 1.2, beyond
  // the scale, and is held at 0.97.
  const light = Math.min(0.97, lightness * change.light)
  // The remainder brings the hue back into the circle: 350 turned by 222 for blue is 572, which
  // becomes 212.
  return fromHsl((hue + change.hue) % 360, Math.min(1, saturation * change.colour), light)
}

function toHsl([red, green, blue]: [number, number, number]): [number, number, number] {
  const [most, least] = [Math.max(red, green, blue), Math.min(red, green, blue)]
  const [spread, lightness] = [most - least, (most + least) / 2]
  // Greys have no hue. Leaving here also avoids dividing by a zero spread, and by zero again for
  // pure black or white.
  if (!spread) return [0, 0, lightness]
  const turn =
    most === red
      ? (green - blue) / spread
      : most === green
        ? 2 + (blue - red) / spread
        : 4 + (red - green) / spread
  // Adding 360 before the remainder lifts negative hues: red 1, green 0, blue 0.5 gives a turn of
  // -0.5, so -30, which becomes 330. Saturation is the spread as a share of the widest one
  // possible at this lightness.
  return [(turn * 60 + 360) % 360, spread / (1 - Math.abs(2 * lightness - 1)), lightness]
}

function fromHsl(hue: number, saturation: number, lightness: number): [number, number, number] {
  // One curve serves all three channels, shifted by the offset. For hue 0, saturation 1 and
  // lightness 0.5, offset 0 gives 1 while offsets 8 and 4 give 0: pure red.
  const part = (offset: number) => {
    const turn = (offset + hue / 30) % 12
    return (
      lightness -
      saturation * Math.min(lightness, 1 - lightness) * Math.max(-1, Math.min(turn - 3, 9 - turn, 1))
    )
  }
  return [part(0), part(8), part(4)]
}

const TINTS = ['#FFE3D6', '#DCE9FF', '#DFF5E1', '#FFF1C9', '#EADFFB', '#D8F3F4', '#FBDCE6']

/** A friendly picture of the emoji set on a soft ground: portraits, badges, goods. */
export function portrait(name: string): string | undefined {
  if (!icons().icons[name]) return undefined
  const ground = new Random(name).pick(TINTS)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="-6 -6 44 44"><path fill="${ground}" d="M-6-6h44v44H-6z"/>${emojiBody(name)}</svg>`
}

/** The seal on a certified member's portrait. */
export function seal(): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 32 32"><circle cx="16" cy="16" r="14.5" fill="#508bfe" stroke="#fff" stroke-width="3"/><path d="m10 16.5 4 4 8-8.5" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/></svg>`
}

/** The cover of a guide: an emoji in the brand's glow. Lists crop it to its middle band. */
export function cover(name: string): string | undefined {
  if (!icons().icons[name]) return undefined
  const glow = `<radialGradient id="glow" gradientUnits="userSpaceOnUse" cx="72" cy="48" r="96"><stop stop-color="#9A4A30"/><stop offset="1" stop-color="#141A38"/></radialGradient>`
  // The rings share the emoji's centre. The two larger ones reach past the top and bottom of the
  // 64-unit-high view and are cut off there.
  const rings = [22, 34, 48].map((radius) => `<circle cx="16" cy="16" r="${radius}"/>`).join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="400" viewBox="-48 -16 128 64">${glow}<path fill="url(#glow)" d="M-48-16h128v64H-48z"/><g fill="#fff" fill-opacity=".05">${rings}</g>${emojiBody(name)}</svg>`
}

export function emojiBody(name: string): string {
  return icons().icons[name]?.body ?? ''
}

function icons(): IconifyJSON {
  return (emoji ??= load('@iconify-json/fluent-emoji/icons.json') as IconifyJSON)
}

interface Light {
  sky: [string, string]
  sun: string
  hills: [string, string, string]
}

const LIGHTS: Light[] = [
  { sky: ['#FFB27A', '#FFE2C4'], sun: '#FFF4DC', hills: ['#C98A8A', '#8E6480', '#4B3A5E'] },
  { sky: ['#7FB4F5', '#DDEDFF'], sun: '#FFFDF2', hills: ['#8FB3D9', '#5E86AE', '#33527A'] },
  { sky: ['#F59AAE', '#FFE0E0'], sun: '#FFF1E0', hills: ['#C987A6', '#8C5F8C', '#47365F'] },
  { sky: ['#6FC7C0', '#E3F7EC'], sun: '#FFFBE0', hills: ['#7DBBA0', '#4A8B76', '#27574F'] },
  { sky: ['#1D2B5C', '#5C5A9A'], sun: '#F4F0FF', hills: ['#3E4180', '#2A2C60', '#171A40'] },
]

/** A road into the hills; the same for the same name. */
export function landscape(name: string, width = 800, height = 600): string {
  // All random values below come from this one sequence, so adding, removing or reordering a draw
  // changes the landscapes of existing names.
  const random = new Random(name)
  const { sky, sun, hills } = random.pick(LIGHTS)
  const horizon = height * random.between(0.56, 0.64)
  // Returns a closed outline from the bottom left over the ridge to the bottom right. Odd steps
  // are peaks at 60 to 100% of the rise, even steps are dips at up to 25%.
  const ridge = (base: number, rise: number, steps: number) => {
    const points = Array.from({ length: steps + 1 }, (_, step) => {
      const y = base - (step % 2 ? rise * random.between(0.6, 1) : rise * random.between(0, 0.25))
      return `${Math.round((width * step) / steps)} ${Math.round(y)}`
    })
    return `M0 ${height}L${points.join('L')}L${width} ${height}Z`
  }
  const bend = width * random.between(0.38, 0.62)
  // The road narrows from 42% of the width at the bottom edge to 7 units just below the horizon.
  const road = `M${width * 0.3} ${height}Q${bend} ${height * 0.8} ${bend} ${horizon + 8}L${bend + 7} ${horizon + 8}Q${bend + 60} ${height * 0.82} ${width * 0.72} ${height}Z`
  // It shares `bend` with the road and starts and ends near the middle of it, so the dashes follow
  // the curve.
  const line = `M${width * 0.51} ${height}Q${bend + 24} ${height * 0.81} ${bend + 3} ${horizon + 10}`
  // Later shapes cover earlier ones, so the order runs from far to near: sky, sun, three ridges,
  // road, dashes.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><defs><linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${sky[0]}"/><stop offset="1" stop-color="${sky[1]}"/></linearGradient></defs><path fill="url(#s)" d="M0 0h${width}v${height}H0z"/><circle cx="${width * random.between(0.2, 0.8)}" cy="${height * random.between(0.3, 0.36)}" r="${height * 0.08}" fill="${sun}"/><path fill="${hills[0]}" d="${ridge(horizon, height * 0.34, 5)}"/><path fill="${hills[1]}" d="${ridge(horizon + height * 0.06, height * 0.24, 7)}"/><path fill="${hills[2]}" d="${ridge(horizon + height * 0.1, height * 0.07, 4)}"/><path fill="#3A3B46" d="${road}"/><path fill="none" stroke="#FFD27A" stroke-width="5" stroke-dasharray="34 26" d="${line}"/></svg>`
}
