/*
 * Turns a named piece of ground into its map label. For each feature, the returned function finds
 * the ground, works out the zoom level from the resolution and picks the look: roads by kind,
 * cities by rank, the rest from a table. It gives undefined, and so draws nothing, where there is
 * no name or the zoom is still too low. The palette is asked for at each call, so labels take new
 * colours at the next drawing.
 */
import type { FeatureLike } from 'ol/Feature'
import CircleStyle from 'ol/style/Circle'
import Fill from 'ol/style/Fill'
import Stroke from 'ol/style/Stroke'
import Style from 'ol/style/Style'
import Text, { type Options } from 'ol/style/Text'
import { ROADS, zoomAt } from './groundStyle'
import type { Palette } from './palette'
import { type Ground, groundOf } from './streets'

interface NameLook {
  size: number
  colour: 'text' | 'quietText' | 'waterText' | 'greenText'
  /** The zoom level from which the label shows. */
  from: number
  /** Where labels overlap, the higher order wins. */
  order: number
  /** The label has a dot beside it. */
  dot?: boolean
}

/**
 * Roads and cities are missing because they are styled before this table is read. A new ground
 * type needs an entry here or the code won't compile.
 */
const NAMES: Record<Exclude<Ground['type'], 'road' | 'city'>, NameLook> = {
  land: { size: 13, colour: 'text', from: 0, order: 0 },
  water: { size: 13, colour: 'waterText', from: 11.5, order: 8 },
  green: { size: 12, colour: 'greenText', from: 12, order: 7 },
  place: { size: 12, colour: 'text', from: 13.5, order: 9, dot: true },
  estate: { size: 11, colour: 'quietText', from: 15.6, order: 2 },
  shop: { size: 11, colour: 'quietText', from: 16.6, order: 1, dot: true },
  building: { size: 11, colour: 'quietText', from: 17, order: 0 },
}

export function nameStyle(palette: () => Palette, face: string) {
  const write = (text: string, size: number, colour: string, options: Options = {}) =>
    new Text({
      text,
      font: `500 ${size}px ${face}`,
      fill: new Fill({ color: colour }),
      stroke: new Stroke({ color: palette().halo, width: 3 }),
      padding: [6, 8, 6, 8],
      ...options,
    })
  // Each style draws its picture anew, so the labels of one colour share theirs.
  const dots = new Map<string, CircleStyle>()
  // Cached by fill colour alone, with the halo of the first call as rim. Palettes with different
  // halos must therefore differ in their dot colours too.
  const dot = (colour: string) => {
    const known = dots.get(colour)
    if (known) return known
    const drawn = new CircleStyle({
      radius: 4,
      fill: new Fill({ color: colour }),
      stroke: new Stroke({ color: palette().halo, width: 2 }),
    })
    dots.set(colour, drawn)
    return drawn
  }

  return (feature: FeatureLike, resolution: number): Style | undefined => {
    const ground = groundOf(feature)
    if (!ground?.name) return undefined
    const { name, type } = ground
    const colours = palette()
    const zoom = zoomAt(resolution)

    if (type === 'road') {
      const { named, order } = ROADS[ground.kind]
      const along: Options = { placement: 'line', repeat: 420, padding: [6, 30, 6, 30] }
      const text = write(name, 11, colours.quietText, along)
      return zoom < named ? undefined : new Style({ text, zIndex: order })
    }
    if (type === 'city') {
      const { rank } = ground
      // The higher the rank, the earlier the name shows: rank 10 from zoom 2.8, rank 5 from 5.9.
      if (zoom < 9 - rank * 0.62) return undefined
      const text = write(name, rank > 7 ? 14 : 12, colours.text, { offsetY: -14 })
      return new Style({ image: dot(colours.quietText), text, zIndex: rank })
    }

    const look = NAMES[type]
    if (zoom < look.from) return undefined
    // A dot stands on the point itself, so its text moves 14 pixels down; without one the text is
    // centred there.
    const text = write(name, look.size, colours[look.colour], { offsetY: look.dot ? 14 : 0 })
    return new Style({ image: look.dot ? dot(colours.waterText) : undefined, text, zIndex: look.order })
  }
}
