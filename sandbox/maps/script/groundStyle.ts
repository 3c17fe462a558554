import type { FeatureLike } from 'ol/Feature'
import Fill from 'ol/style/Fill'
import Stroke from 'ol/style/Stroke'
import Style from 'ol/style/Style'
import type { Palette } from './palette'
import { type Ground, groundOf } from './streets'

type RoadKind = Extract<Ground, { type: 'road' }>['kind']

/** Metres per pixel at zoom 0, where the world is 256 pixels wide. */
const WHOLE_WORLD = 156_543.03

export const zoomAt = (resolution: number): number => Math.log2(WHOLE_WORLD / resolution)

interface RoadLook {
  /** The width in metres, and the least width in pixels. */
  width: number
  least: number
  /** The zoom levels from which it is drawn and labelled. */
  from: number
  named: number
  order: number
}

export const ROADS: Record<RoadKind, RoadLook> = {
  express: { width: 34, least: 1.6, from: 5, named: 12.5, order: 5 },
  main: { width: 24, least: 1.4, from: 10.8, named: 13.5, order: 3 },
  hill: { width: 13, least: 1.6, from: 11, named: 13, order: 2 },
  street: { width: 13, least: 1, from: 12.8, named: 15.2, order: 1 },
  lane: { width: 5, least: 1, from: 14.8, named: Infinity, order: 0 },
}

/** Land, water, green, buildings and roads. The styles are reused: one frame draws thousands of features. */
export function groundStyle(palette: () => Palette) {
  const area = new Style({ fill: new Fill() })
  const building = new Style({ fill: new Fill(), stroke: new Stroke({ width: 1 }) })
  const rim = new Style({ stroke: new Stroke({ lineCap: 'butt' }) })
  const surface = new Style({ stroke: new Stroke({ lineCap: 'round' }) })

  return (feature: FeatureLike, resolution: number): Style | Style[] | undefined => {
    const ground = groundOf(feature)
    const colours = palette()
    switch (ground?.type) {
      case 'land':
      case 'green':
      case 'water':
        area.getFill()?.setColor(colours[ground.type])
        return area
      case 'building':
        building.getFill()?.setColor(colours.building)
        building.getStroke()?.setColor(colours.buildingRim)
        return building
      case 'road': {
        const { width, least, from, order } = ROADS[ground.kind]
        const zoom = zoomAt(resolution)
        if (zoom < from) return undefined
        const pixels = Math.max(least + (zoom - from) * 0.45, (width / resolution) * 1.15)
        surface.getStroke()?.setColor(colours.road[ground.kind])
        surface.getStroke()?.setWidth(pixels)
        surface.setZIndex(order)
        if (ground.kind !== 'express' || zoom < 11) return surface
        rim.getStroke()?.setColor(colours.expressRim)
        rim.getStroke()?.setWidth(pixels + 1.6)
        rim.setZIndex(order - 1)
        return [rim, surface]
      }
    }
  }
}
