import VectorLayer from 'ol/layer/Vector'
import { groundStyle } from './groundStyle'
import { nameStyle } from './nameStyle'
import type { Palette } from './palette'
import { buildingSource, citySource, countrySource } from './streets'

/** The base map's layers. `palette` is called for every frame; `face` is the labels' font family. */
export function groundLayers(palette: () => Palette, face: string): VectorLayer[] {
  const [country, city, buildings] = [countrySource(), citySource(), buildingSource()]
  // Draws beyond the edges, so that panning shows no blank strip.
  const ground = { style: groundStyle(palette), renderBuffer: 250, updateWhileInteracting: true }
  const names = { style: nameStyle(palette, face), renderBuffer: 400, declutter: true }
  return [
    new VectorLayer({ ...ground, source: country, updateWhileAnimating: true }),
    new VectorLayer({ ...ground, source: buildings, minZoom: 14.8 }),
    new VectorLayer({ ...ground, source: city, minZoom: 9.5, updateWhileAnimating: true }),
    new VectorLayer({ ...names, source: buildings, minZoom: 15.6 }),
    new VectorLayer({ ...names, source: country, maxZoom: 11.5 }),
    new VectorLayer({ ...names, source: city, minZoom: 11.5 }),
  ]
}
