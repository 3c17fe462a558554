import type { MapInterface } from '@/phone/map/provider'
import { MarkerCluster } from './cluster'
import { StreetMap } from './map'
import { Marker } from './marker'
import { Circle, CircleMarker, PolygonShape, Polyline } from './shapes'
import css from './script.css?inline'

const AMap: MapInterface = {
  Map: StreetMap,
  Marker,
  MarkerCluster,
  Polyline,
  Polygon: PolygonShape,
  Circle,
  CircleMarker,
}

const style = document.createElement('style')
style.textContent = css
document.head.append(style)
window.AMap = AMap
