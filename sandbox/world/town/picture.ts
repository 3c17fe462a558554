/*
 * Draws the town around a centre as an SVG string. Centre and zoom fix a scale in metres per
 * pixel, and spot turns town metres into pixels with it; lines, areas, the road filter and the
 * pins all pass through spot.
 */
import { type Point, type Position, toPoint } from './geometry'
import { parks, waters } from './land'
import type { RoadKind } from './streets'
import { town } from './town'

interface View {
  centre: Position
  zoom: number
  width: number
  height: number
  markers: Position[]
}

const WIDTHS: Record<RoadKind, number> = { express: 46, main: 34, street: 18, hill: 26 }

/** A stretch of the town as a picture, at the scale that web maps have at that zoom. */
export function mapPicture({ centre, zoom, width, height, markers }: View): string {
  // At latitude 30 and zoom 14 this is 156543 × 0.866 / 16384, about 8.3 metres a pixel.
  const metresPerPixel = (156_543 * Math.cos((centre.lat * Math.PI) / 180)) / 2 ** zoom
  const [middleX, middleY] = toPoint(centre)
  // The y axis is turned round, because SVG pixels grow downwards.
  const spot = ([x, y]: Point): Point => [
    Math.round(((x - middleX) / metresPerPixel + width / 2) * 10) / 10,
    Math.round(((middleY - y) / metresPerPixel + height / 2) * 10) / 10,
  ]
  const inView = ([x, y]: Point) => x > -200 && x < width + 200 && y > -200 && y < height + 200
  const line = (points: Point[]) => `M${points.map((point) => spot(point).join(' ')).join('L')}`
  const area = (colour: string) => (place: { outline: Point[] }) =>
    `<path fill="${colour}" d="${line(place.outline)}Z"/>`

  const roads = town().roads.filter((road) => road.points.some((point) => inView(spot(point))))
  // The least width keeps roads visible when zoomed out: at 33 metres a pixel a street of 18
  // metres would be 0.5 pixels wide and is drawn at 1.5.
  const stroke = (kind: RoadKind, extra: number) =>
    Math.max(kind === 'street' ? 1.5 : 3.5, WIDTHS[kind] / metresPerPixel) + extra
  const drawn = (colour: (kind: RoadKind) => string, extra: number) =>
    roads.map(
      ({ kind, points }) =>
        `<path d="${line(points)}" stroke="${colour(kind)}" stroke-width="${stroke(kind, extra).toFixed(1)}"/>`,
    )
  const pins = markers.map((marker) => {
    const [x, y] = spot(toPoint(marker))
    return `<g transform="translate(${x} ${y})"><path fill="#FF6F2E" stroke="#fff" stroke-width="2" d="M0 0C-4-9-14-13-14-24a14 14 0 0 1 28 0C14-13 4-9 0 0Z"/><circle cy="-24" r="5" fill="#fff"/></g>`
  })

  // Later shapes cover earlier ones, so the order is ground, parks, water, roads, pins. The roads
  // are drawn twice, first 1.5 pixels wider in a darker colour, which leaves a rim of 0.75 on both
  // sides.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<path fill="#F0F2F5" d="M0 0h${width}v${height}H0z"/>
${parks.map(area('#D5EBD3')).join('')}${waters.map(area('#B4D8F6')).join('')}
<g fill="none" stroke-linecap="round" stroke-linejoin="round">
${drawn((kind) => (kind === 'express' ? '#EFB566' : '#DADEE6'), 1.5).join('')}
${drawn((kind) => (kind === 'express' ? '#FFD899' : '#FFFFFF'), 0).join('')}</g>
${pins.join('')}</svg>`
}
