import { createEmpty, extend, isEmpty } from 'ol/extent'
import { defaults as gestures } from 'ol/interaction/defaults'
import VectorLayer from 'ol/layer/Vector'
import DrawnMap from 'ol/Map'
import type MapBrowserEvent from 'ol/MapBrowserEvent'
import VectorSource from 'ol/source/Vector'
import View from 'ol/View'
import type { LngLat } from '@/phone/core/geo'
import type * as Provider from '@/phone/map/provider'
import { groundLayers } from './layers'
import { Marker } from './marker'
import { Events, Overlay } from './overlay'
import { palettes } from './palette'
import { toCoordinate, toPlace } from './projection'
import { Shape } from './shapes'

/** How long a change of view takes, in ms. */
const GLIDE = 350

export class StreetMap extends Events<Provider.MapEvents> implements Provider.ProviderMap {
  private readonly drawn: DrawnMap
  private readonly view: View
  private readonly shapes = new VectorSource()
  private readonly markers = document.createElement('div')
  private readonly overlays = new Set<Overlay>()
  private style: Provider.MapStyle
  private readonly layers: VectorLayer[]
  private readonly rewrite = () => this.layers.forEach((layer) => layer.getDeclutter() && layer.changed())

  constructor(
    private readonly container: HTMLElement,
    options: Provider.MapOptions = {},
  ) {
    super()
    const { center = [116.3977, 39.9092], zoom = 11, zooms = [3, 20] } = options
    const { dragEnable = true, zoomEnable = true, scrollWheel = zoomEnable } = options
    this.style = options.mapStyle ?? 'amap://styles/normal'
    this.view = new View({
      center: toCoordinate(center),
      zoom,
      minZoom: zooms[0],
      maxZoom: zooms[1],
      enableRotation: false,
    })
    this.layers = groundLayers(() => palettes[this.style], getComputedStyle(container).fontFamily)
    const shapes = new VectorLayer({
      source: this.shapes,
      zIndex: 10,
      updateWhileAnimating: true,
      updateWhileInteracting: true,
    })
    this.drawn = new DrawnMap({
      target: this.container,
      view: this.view,
      layers: [...this.layers, shapes],
      controls: [],
      interactions: gestures({
        altShiftDragRotate: false,
        pinchRotate: false,
        shiftDragZoom: false,
        keyboard: false,
        dragPan: dragEnable,
        pinchZoom: zoomEnable,
        doubleClickZoom: zoomEnable,
        mouseWheelZoom: scrollWheel,
      }),
    })
    this.container.classList.add('map-container')
    this.markers.className = 'map-markers'
    this.drawn.getViewport()?.append(this.markers)
    this.setMapStyle(this.style)
    this.listen()
  }

  getContainer(): HTMLElement {
    return this.container
  }

  getCenter(): Provider.Place {
    return toPlace(this.view.getCenter() ?? [0, 0])
  }

  getZoom(): number {
    return this.view.getZoom() ?? 0
  }

  getBounds(): Provider.Bounds {
    const [west = 0, south = 0, east = 0, north = 0] = this.view.calculateExtent(this.drawn.getSize())
    const [low, high] = [toPlace([west, south]), toPlace([east, north])]
    return {
      getSouthWest: () => low,
      getNorthEast: () => high,
      contains: ([lng, lat]) => lng >= low.lng && lng <= high.lng && lat >= low.lat && lat <= high.lat,
    }
  }

  setCenter(center: LngLat, immediately = false): void {
    this.setZoomAndCenter(this.getZoom(), center, immediately)
  }

  setZoom(zoom: number, immediately = false): void {
    this.move({ zoom }, immediately)
  }

  setZoomAndCenter(zoom: number, center: LngLat, immediately = false): void {
    this.move({ zoom, center: toCoordinate(center) }, immediately)
  }

  private move(target: { zoom: number; center?: number[] }, immediately: boolean): void {
    this.view.cancelAnimations()
    if (!immediately) return this.view.animate({ ...target, duration: GLIDE })
    if (target.center) this.view.setCenter(target.center)
    this.view.setZoom(target.zoom)
  }

  setFitView(
    overlays?: Provider.Overlay[] | null,
    immediately = false,
    margins: Provider.Insets = [60, 60, 60, 60],
    greatestZoom = this.view.getMaxZoom(),
  ): void {
    const whole = createEmpty()
    for (const overlay of this.overlays) {
      const extent = !overlays || overlays.includes(overlay) ? overlay.extent() : undefined
      if (extent) extend(whole, extent)
    }
    if (isEmpty(whole)) return
    this.drawn.updateSize()
    const [width = 0, height = 0] = this.drawn.getSize() ?? []
    const [top, bottom] = fitted(margins[0], margins[1], height)
    const [left, right] = fitted(margins[2], margins[3], width)
    this.view.cancelAnimations()
    this.view.fit(whole, {
      padding: [top, right, bottom, left],
      maxZoom: greatestZoom,
      duration: immediately ? 0 : GLIDE,
    })
  }

  setMapStyle(style: Provider.MapStyle): void {
    this.style = style
    this.container.style.background = palettes[style].sea
    this.layers.forEach((layer) => layer.changed())
  }

  add(overlays: Provider.Overlay | Provider.Overlay[]): void {
    for (const overlay of [overlays].flat()) {
      if (!(overlay instanceof Overlay) || this.overlays.has(overlay)) continue
      this.overlays.add(overlay)
      overlay.setMap(this)
      if (overlay instanceof Shape) this.shapes.addFeature(overlay.feature)
      if (overlay instanceof Marker) {
        this.markers.append(overlay.element)
        overlay.follow((coordinate) => this.drawn.getPixelFromCoordinate(coordinate))
      }
    }
  }

  remove(overlays: Provider.Overlay | Provider.Overlay[]): void {
    for (const overlay of [overlays].flat()) {
      if (!(overlay instanceof Overlay) || !this.overlays.delete(overlay)) continue
      overlay.setMap(null)
      if (overlay instanceof Shape) this.shapes.removeFeature(overlay.feature)
      if (overlay instanceof Marker) overlay.element.remove()
    }
  }

  clearMap(): void {
    this.remove(this.getAllOverlays())
  }

  getAllOverlays(): Provider.Overlay[] {
    return [...this.overlays]
  }

  lngLatToContainer(place: LngLat): { x: number; y: number } {
    const { left, top, resolution } = this.window()
    const [x = 0, y = 0] = toCoordinate(place)
    return { x: (x - left) / resolution, y: (top - y) / resolution }
  }

  containerToLngLat([x, y]: Provider.Pixels): Provider.Place {
    const { left, top, resolution } = this.window()
    return toPlace([left + x * resolution, top - y * resolution])
  }

  /** The view's upper left corner, and its map units per pixel. */
  private window(): { left: number; top: number; resolution: number } {
    const [left = 0, , , top = 0] = this.view.calculateExtent(this.drawn.getSize())
    return { left, top, resolution: this.view.getResolution() ?? 1 }
  }

  destroy(): void {
    document.fonts.removeEventListener('loadingdone', this.rewrite)
    this.clearMap()
    this.drawn.setTarget(undefined)
    this.drawn.dispose()
  }

  private listen(): void {
    const { drawn } = this
    let zoom = this.getZoom()
    drawn.on('postrender', () => this.standing().forEach((marker) => marker.place()))
    // Drawing a label makes the browser load missing fonts, so the labels are redrawn when those arrive.
    document.fonts.addEventListener('loadingdone', this.rewrite)
    drawn.once('rendercomplete', () => this.emit('complete', {}))
    drawn.on('moveend', () => {
      const hasZoomed = zoom !== this.getZoom()
      zoom = this.getZoom()
      this.emit('moveend', {})
      if (hasZoomed) this.emit('zoomend', {})
    })
    drawn.on('click', (event) => this.markerUnder(event)?.emit('click', tap(event)))
    // Fires only after the time for a double tap has passed.
    drawn.on('singleclick', (event) => {
      if (this.markerUnder(event)) return
      const shape = this.shapeUnder(event)
      if (shape) shape.emit('click', tap(event))
      else this.emit('click', tap(event))
    })
  }

  private standing(): Marker[] {
    return [...this.overlays].filter((overlay) => overlay instanceof Marker)
  }

  private markerUnder({ originalEvent: { target } }: MapBrowserEvent): Marker | undefined {
    return this.standing().find(({ element }) => target instanceof Node && element.contains(target))
  }

  private shapeUnder({ pixel }: MapBrowserEvent): Shape | undefined {
    const features = this.drawn.getFeaturesAtPixel(pixel, { hitTolerance: 6 })
    return [...this.overlays]
      .filter((overlay) => overlay instanceof Shape)
      .find((shape) => shape.hears('click') && features.includes(shape.feature))
  }
}

function tap({ coordinate, pixel: [x = 0, y = 0] }: MapBrowserEvent): Provider.Tap {
  return { lnglat: toPlace(coordinate), pixel: { x, y } }
}

/** Shrinks two opposite margins so that at least a fifth of the side stays between them. */
function fitted(one: number, other: number, side: number): [number, number] {
  const share = Math.min(1, (side * 4) / 5 / (one + other || 1))
  return [one * share, other * share]
}
