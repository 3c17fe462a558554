import type * as Provider from '@/phone/map/provider'
import { Marker } from './marker'
import { Events } from './overlay'

type Cluster = { point: Provider.ClusterPoint; members: Provider.ClusterPoint[]; x: number; y: number }

/** Draws points that crowd together as one, and leaves out those that are far off the screen. */
export class MarkerCluster
  extends Events<{ click: Provider.Tap & { clusterData: Provider.ClusterPoint[] } }>
  implements Provider.MarkerCluster
{
  private map: Provider.ProviderMap | null = null
  private markers: Marker[] = []
  private readonly redraw = () => this.draw()

  constructor(
    map: Provider.ProviderMap,
    private points: Provider.ClusterPoint[],
    private readonly options: Provider.ClusterOptions = {},
  ) {
    super()
    this.setMap(map)
  }

  setData(points: Provider.ClusterPoint[]): void {
    this.points = points
    this.draw()
  }

  setMap(map: Provider.ProviderMap | null): void {
    this.map?.off('moveend', this.redraw)
    this.clear()
    this.map = map
    map?.on('moveend', this.redraw)
    this.draw()
  }

  private clear(): void {
    this.map?.remove(this.markers)
    this.markers = []
  }

  private draw(): void {
    this.clear()
    this.markers = this.gather().map((cluster) => this.mark(cluster))
    this.map?.add(this.markers)
  }

  private gather(): Cluster[] {
    const { gridSize = 60 } = this.options
    const { clientWidth: width = 0, clientHeight: height = 0 } = this.map?.getContainer() ?? {}
    const clusters: Cluster[] = []
    for (const point of this.points) {
      const { x, y } = this.map?.lngLatToContainer(point.lnglat) ?? { x: 0, y: 0 }
      if (x < -width || x > 2 * width || y < -height || y > 2 * height) continue
      const near = clusters.find((other) => Math.max(Math.abs(other.x - x), Math.abs(other.y - y)) < gridSize)
      if (near) near.members.push(point)
      else clusters.push({ point, members: [point], x, y })
    }
    return clusters
  }

  private mark({ point, members }: Cluster): Marker {
    const { renderMarker, renderClusterMarker } = this.options
    const count = members.length
    const content = `<span class="map-cluster">${count}</span>`
    const marker = new Marker({ position: point.lnglat, content: count > 1 ? content : '' })
    if (count > 1) renderClusterMarker?.({ count, marker, clusterData: members })
    else renderMarker?.({ marker, data: members })
    marker.on('click', (tap) => this.emit('click', { ...tap, clusterData: members }))
    return marker
  }
}
