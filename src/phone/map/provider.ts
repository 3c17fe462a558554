import type { LngLat } from '@/phone/core/geo'

/**
 * What our pages use of the map provider's script, version 2.0, which puts it on the window as `AMap`.
 * All places are in gcj02.
 */
export interface MapInterface {
  Map: new (container: HTMLElement, options?: MapOptions) => ProviderMap
  Marker: new (options: MarkerOptions) => Marker
  Polyline: new (options: LineOptions) => Polyline
  Polygon: new (options: ShapeOptions & { path: LngLat[] }) => Polygon
  Circle: new (options: CircleOptions) => Circle
  /** A circle that keeps its size on the screen; its radius is in pixels. */
  CircleMarker: new (options: CircleOptions) => Circle
  MarkerCluster: new (map: ProviderMap, points: ClusterPoint[], options?: ClusterOptions) => MarkerCluster
}

export interface Place {
  readonly lng: number
  readonly lat: number
}

export type Pixels = [x: number, y: number]
export type Insets = [top: number, bottom: number, left: number, right: number]

export type MapStyle = 'amap://styles/normal' | 'amap://styles/dark'

export interface MapOptions {
  center?: LngLat
  zoom?: number
  zooms?: [least: number, most: number]
  mapStyle?: MapStyle
  /** Follows the size of its element. */
  resizeEnable?: boolean
  dragEnable?: boolean
  zoomEnable?: boolean
  scrollWheel?: boolean
  /** `preserveDrawingBuffer` allows capturing the map as a picture. */
  WebGLParams?: { preserveDrawingBuffer?: boolean }
}

export interface Tap {
  lnglat: Place
  pixel: { x: number; y: number }
}

export interface MapEvents {
  complete: object
  click: Tap
  moveend: object
  zoomend: object
}

interface Emitter<Events> {
  on<Name extends keyof Events>(name: Name, listener: (event: Events[Name]) => void): void
  off<Name extends keyof Events>(name: Name, listener: (event: Events[Name]) => void): void
}

export interface ProviderMap extends Emitter<MapEvents> {
  getContainer(): HTMLElement
  getCenter(): Place
  getZoom(): number
  getBounds(): Bounds
  /** These glide to the new view unless `immediately` is set. */
  setCenter(center: LngLat, immediately?: boolean): void
  setZoom(zoom: number, immediately?: boolean): void
  setZoomAndCenter(zoom: number, center: LngLat, immediately?: boolean): void
  /** Shows all of these overlays, or all that lie on the map. */
  setFitView(
    overlays?: Overlay[] | null,
    immediately?: boolean,
    margins?: Insets,
    greatestZoom?: number,
  ): void
  setMapStyle(style: MapStyle): void
  add(overlays: Overlay | Overlay[]): void
  remove(overlays: Overlay | Overlay[]): void
  clearMap(): void
  getAllOverlays(): Overlay[]
  lngLatToContainer(place: LngLat): { x: number; y: number }
  containerToLngLat(pixel: Pixels): Place
  destroy(): void
}

export interface Bounds {
  getSouthWest(): Place
  getNorthEast(): Place
  contains(place: LngLat): boolean
}

export interface Overlay extends Emitter<{ click: Tap }> {
  setMap(map: ProviderMap | null): void
  getExtData(): unknown
}

interface OverlayOptions {
  zIndex?: number
  /** Any data that the page attaches to it. */
  extData?: unknown
}

export type Anchor =
  | 'top-left'
  | 'top-center'
  | 'top-right'
  | 'middle-left'
  | 'center'
  | 'middle-right'
  | 'bottom-left'
  | 'bottom-center'
  | 'bottom-right'

export interface MarkerOptions extends OverlayOptions {
  position: LngLat
  /** A picture's address, or any content of its own. */
  icon?: string
  content?: string | HTMLElement
  /** The point of the marker that lies on its place. */
  anchor?: Anchor
  offset?: Pixels
  angle?: number
  title?: string
}

export interface Marker extends Overlay {
  getPosition(): Place
  setPosition(position: LngLat): void
  setAngle(degrees: number): void
  setContent(content: string | HTMLElement): void
  setAnchor(anchor: Anchor): void
  setOffset(offset: Pixels): void
  setzIndex(zIndex: number): void
}

interface StrokeOptions extends OverlayOptions {
  strokeColor?: string
  strokeOpacity?: number
  strokeWeight?: number
  strokeStyle?: 'solid' | 'dashed'
}

export interface LineOptions extends StrokeOptions {
  path: LngLat[]
  /** A rim in another colour. */
  isOutline?: boolean
  outlineColor?: string
  borderWeight?: number
}

export interface ShapeOptions extends StrokeOptions {
  fillColor?: string
  fillOpacity?: number
}

export interface CircleOptions extends ShapeOptions {
  center: LngLat
  /** In metres. */
  radius: number
}

export interface Polyline extends Overlay {
  setPath(path: LngLat[]): void
  setOptions(options: Partial<LineOptions>): void
}

export interface Polygon extends Overlay {
  setPath(path: LngLat[]): void
  setOptions(options: Partial<ShapeOptions>): void
}

export interface Circle extends Overlay {
  setCenter(center: LngLat): void
  setRadius(radius: number): void
  setOptions(options: Partial<ShapeOptions>): void
}

export interface ClusterPoint {
  lnglat: LngLat
  weight?: number
  [field: string]: unknown
}

export interface ClusterOptions {
  /** Points within a square of this many pixels form one cluster. */
  gridSize?: number
  renderClusterMarker?: (cluster: { count: number; marker: Marker; clusterData: ClusterPoint[] }) => void
  renderMarker?: (point: { marker: Marker; data: ClusterPoint[] }) => void
}

export interface MarkerCluster extends Emitter<{ click: Tap & { clusterData: ClusterPoint[] } }> {
  setData(points: ClusterPoint[]): void
  setMap(map: ProviderMap | null): void
}

/** "/loader.js" puts it on the window as `AMapLoader`. */
export interface MapLoader {
  load(options: { key: string; version: string; plugins?: string[] }): Promise<MapInterface>
}

declare global {
  interface Window {
    AMap?: MapInterface
    AMapLoader?: MapLoader
    /** The provider's own controls, a script of their own. */
    AMapUI?: object
    _AMapSecurityConfig?: { securityJsCode: string }
  }
}
