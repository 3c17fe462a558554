/*
 * Collects SVG markup in a list and joins it into one picture, together with the palettes that
 * scenes draw with. `box`, `disc`, `shape`, `picture` and `fade` all go through `add`, and SVG
 * paints in that order, so later parts lie on top. The generator is seeded with the name, so a
 * repeatable picture also needs the same size, light and order of draws.
 */
import { Random } from '../../random'

/** The colours at one time of day: the sky from top to horizon, the sun, the land from far to near, and the road. */
export interface Light {
  sky: [string, string]
  sun: string
  land: [string, string, string]
  road: string
  water: string
}

/**
 * `satisfies` checks the palettes against `Light` yet keeps their names, so a misspelt
 * `lights.nooon` fails to compile. Scenes compare a sketch's light with these objects by identity,
 * so pass an entry itself. In `pale` the nearest land is the lightest, unlike in the others.
 */
export const lights = {
  dawn: {
    sky: ['#FFAE72', '#FFE3C2'],
    sun: '#FFF6E2',
    land: ['#C98A8A', '#8E6480', '#4B3A5E'],
    road: '#3A3146',
    water: '#F3B48E',
  },
  noon: {
    sky: ['#79B0F7', '#DCEBFF'],
    sun: '#FFFDF0',
    land: ['#8FB3D9', '#5D8BA8', '#2F5A6B'],
    road: '#3B4554',
    water: '#6FA9E0',
  },
  dusk: {
    sky: ['#F58FA8', '#FFDCD8'],
    sun: '#FFF0E0',
    land: ['#B98AB4', '#7D6AA0', '#43436F'],
    road: '#34324F',
    water: '#E59AAE',
  },
  green: {
    sky: ['#8FD3E8', '#EAF8EE'],
    sun: '#FFFBE2',
    land: ['#9CCBA6', '#5FA47D', '#2F6B55'],
    road: '#40504F',
    water: '#7CC4CE',
  },
  gold: {
    sky: ['#FFC56B', '#FFF0CF'],
    sun: '#FFFFFF',
    land: ['#E9B877', '#D0915A', '#8F5A45'],
    road: '#4A3C3C',
    water: '#F0C27E',
  },
  night: {
    sky: ['#141B47', '#4D4F93'],
    sun: '#F6F0FF',
    land: ['#3B3F7C', '#282B5C', '#151838'],
    road: '#0F1130',
    water: '#343A7A',
  },
  grey: {
    sky: ['#7E93AE', '#CFD9E4'],
    sun: '#E6EDF4',
    land: ['#8DA0B3', '#647A90', '#3C5064'],
    road: '#2F3B4A',
    water: '#93A8BC',
  },
  pale: {
    sky: ['#A9C8EC', '#F4F8FF'],
    sun: '#FFFFFF',
    land: ['#C6D6EA', '#9DB3CF', '#E9F0F9'],
    road: '#5B6B82',
    water: '#A7C3E2',
  },
} satisfies Record<string, Light>

/** Builds an SVG picture. The same name always gives the same picture. */
export class Sketch {
  readonly random: Random
  private readonly parts: string[] = []
  /**
   * Numbers the gradients, which keeps their ids unique within this sketch; each sketch starts
   * again at `fade0`.
   */
  private fades = 0

  constructor(
    name: string,
    readonly width: number,
    readonly height: number,
    readonly light: Light,
  ) {
    this.random = new Random(name)
  }

  add(markup: string): this {
    this.parts.push(markup)
    return this
  }

  /** A vertical gradient. */
  fade(from: string, to: string): string {
    // The gradient is added at once and the result is a fill for `box`, `disc` or `shape`. It
    // stretches over the shape that uses it, so `to` is reached at that shape's lower edge.
    const id = `fade${this.fades++}`
    this.add(
      `<linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`,
    )
    return `url(#${id})`
  }

  box(x: number, y: number, width: number, height: number, fill: string, more = ''): this {
    // Position and size are rounded separately, so an edge can move slightly: x 10.4 with width
    // 20.4 ends at 30 instead of 30.8. The width must not be negative, because the path puts its
    // own minus sign before it.
    const place = [x, y, width, height].map(Math.round)
    return this.add(
      `<path fill="${fill}" ${more} d="M${place[0]} ${place[1]}h${place[2]}v${place[3]}h-${place[2]}z"/>`,
    )
  }

  disc(x: number, y: number, radius: number, fill: string, more = ''): this {
    return this.add(
      `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${radius.toFixed(1)}" fill="${fill}" ${more}/>`,
    )
  }

  shape(points: [x: number, y: number][], fill: string, more = ''): this {
    // Three points become `M0 5L10 5L10 9z`; the closing `z` means the first point need not be
    // repeated.
    const path = points.map(([x, y]) => `${Math.round(x)} ${Math.round(y)}`).join('L')
    return this.add(`<path fill="${fill}" ${more} d="M${path}z"/>`)
  }

  /** Another picture, which has a view box of its own. */
  picture(svg: string, x: number, y: number, width: number, height: number): this {
    const place = `x="${Math.round(x)}" y="${Math.round(y)}" width="${Math.round(width)}" height="${Math.round(height)}"`
    // Replaces the width and height in the opening tag and keeps the attributes before them, so
    // the picture scales through its own view box. Both must be whole numbers and adjacent;
    // otherwise the markup goes in unchanged, without the position.
    return this.add(svg.replace(/^<svg ([^>]*?)width="\d+" height="\d+"/, `<svg $1${place}`))
  }

  toString(): string {
    const { width, height } = this
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${this.parts.join('')}</svg>`
  }
}
