/*
 * Draws lines, polygons and circles as vector features. Each shape owns one feature: its geometry
 * comes from the path or the centre, its style from the options. The constructors of the concrete
 * classes set the geometry first and then call draw, which builds the style through methods that
 * subclasses override. Later changes go through the setters, which replace the geometry or the
 * style as a whole.
 */
import Feature from 'ol/Feature'
import CircleGeometry from 'ol/geom/Circle'
import LineString from 'ol/geom/LineString'
import Point from 'ol/geom/Point'
import Polygon from 'ol/geom/Polygon'
import { asArray } from 'ol/color'
import CircleStyle from 'ol/style/Circle'
import Fill from 'ol/style/Fill'
import Stroke from 'ol/style/Stroke'
import Style from 'ol/style/Style'
import type { LngLat } from '@/phone/core/geo'
import type * as Provider from '@/phone/map/provider'
import { Overlay } from './overlay'
import { stretch, toCoordinate, toPlace } from './projection'

type Options = Provider.CircleOptions & Provider.LineOptions

/** An overlay that is drawn on the map's canvas and scales with it, unlike a marker. */
export abstract class Shape extends Overlay {
  readonly feature = new Feature()
  protected options: Partial<Options>

  /**
   * Doesn't draw yet: styles may need fields, such as a radius, that the subclass sets only after
   * this returns.
   */
  constructor(options: Partial<Options>) {
    super(options.extData)
    this.options = options
  }

  setOptions(options: Partial<Options>): void {
    // Options left out keep their value, while one given as undefined falls back to its default.
    // The geometry stays as it is.
    this.options = { ...this.options, ...options }
    this.draw()
  }

  protected draw(): void {
    this.feature.setStyle(this.styles())
  }

  protected styles(): Style[] {
    return [new Style({ fill: this.fill(), stroke: this.stroke(), zIndex: this.options.zIndex ?? 10 })]
  }

  protected fill(): Fill {
    const { fillColor = '#00b2d5', fillOpacity = 0.5 } = this.options
    return new Fill({ color: faded(fillColor, fillOpacity) })
  }

  protected stroke(): Stroke {
    const { strokeColor = '#00d3fc', strokeOpacity = 0.9, strokeWeight = 2, strokeStyle } = this.options
    return new Stroke({
      color: faded(strokeColor, strokeOpacity),
      width: strokeWeight,
      lineDash: strokeStyle === 'dashed' ? [10, 8] : undefined,
    })
  }

  extent() {
    return this.feature.getGeometry()?.getExtent()
  }
}

export class Polyline extends Shape implements Provider.Polyline {
  constructor(options: Provider.LineOptions) {
    super(options)
    this.setPath(options.path)
    this.draw()
  }

  setPath(path: LngLat[]): void {
    this.feature.setGeometry(new LineString(path.map(toCoordinate)))
  }

  protected override styles(): Style[] {
    const { isOutline, outlineColor = '#ffffff', borderWeight = 2, zIndex = 10 } = this.options
    const line = new Style({ stroke: this.stroke(), zIndex })
    if (!isOutline) return [line]
    const width = (this.stroke().getWidth() ?? 0) + 2 * borderWeight
    // Half a step lower keeps the outline under its own line, yet above shapes whose zIndex is a
    // whole step lower.
    return [new Style({ stroke: new Stroke({ color: outlineColor, width }), zIndex: zIndex - 0.5 }), line]
  }
}

export class PolygonShape extends Shape implements Provider.Polygon {
  constructor(options: Provider.ShapeOptions & { path: LngLat[] }) {
    super(options)
    this.setPath(options.path)
    this.draw()
  }

  setPath(path: LngLat[]): void {
    this.feature.setGeometry(new Polygon([path.map(toCoordinate)]))
  }
}

export class Circle extends Shape implements Provider.Circle {
  protected center: LngLat
  protected radius: number

  constructor(options: Provider.CircleOptions) {
    super(options)
    this.center = options.center
    this.radius = options.radius
    this.place()
    this.draw()
  }

  setCenter(center: LngLat): void {
    this.center = center
    this.place()
  }

  setRadius(radius: number): void {
    this.radius = radius
    this.place()
  }

  protected place(): void {
    const middle = toCoordinate(this.center)
    // Web Mercator stretches distances away from the equator, so metres must be scaled: 1000
    // metres at latitude 60 become 2000 map units. A new centre needs a new scale as well, so both
    // setters come through here.
    this.feature.setGeometry(new CircleGeometry(middle, this.radius * stretch(toPlace(middle))))
  }
}

/**
 * A circle whose radius is in screen pixels, so that it keeps its size at every zoom level.
 */
export class CircleMarker extends Circle {
  protected override place(): void {
    this.feature.setGeometry(new Point(toCoordinate(this.center)))
    // The radius is part of the style here, not of the geometry, so without this setRadius would
    // change nothing on the screen.
    this.draw()
  }

  protected override styles(): Style[] {
    const image = new CircleStyle({ radius: this.radius, fill: this.fill(), stroke: this.stroke() })
    return [new Style({ image, zIndex: this.options.zIndex ?? 10 })]
  }
}

function faded(colour: string, opacity: number): number[] {
  const [red = 0, green = 0, blue = 0, own = 1] = asArray(colour)
  // Multiplies the colour's own alpha: one of 0.5 with an opacity of 0.5 ends at 0.25.
  return [red, green, blue, own * opacity]
}
