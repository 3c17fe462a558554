import type { Coordinate } from 'ol/coordinate'
import type { Extent } from 'ol/extent'
import type { LngLat } from '@/phone/core/geo'
import type * as Provider from '@/phone/map/provider'
import { Overlay } from './overlay'
import { toCoordinate, toPlace } from './projection'

type ToPixel = (coordinate: Coordinate) => Coordinate | null

const PIXEL_RATIO = devicePixelRatio

/** How far each anchor shifts a marker left and up, in percent of its size. */
const SHARES: Record<Provider.Anchor, [left: number, top: number]> = {
  'top-left': [0, 0],
  'top-center': [50, 0],
  'top-right': [100, 0],
  'middle-left': [0, 50],
  center: [50, 50],
  'middle-right': [100, 50],
  'bottom-left': [0, 100],
  'bottom-center': [50, 100],
  'bottom-right': [100, 100],
}

/** A picture or any other content that stands on a place and keeps its size. */
export class Marker extends Overlay implements Provider.Marker {
  readonly element = document.createElement('div')
  private coordinate: Coordinate
  private anchor: Provider.Anchor
  private offset: Provider.Pixels
  private angle = 0
  /** Where it stands on the screen, as CSS; "" while the map can't tell. */
  private spot: string | undefined
  private toPixel: ToPixel = () => null

  constructor(options: Provider.MarkerOptions) {
    super(options.extData)
    const { position, icon, content, anchor, offset = [0, 0], angle = 0, zIndex = 12, title = '' } = options
    this.coordinate = toCoordinate(position)
    this.anchor = anchor ?? (content ? 'top-left' : 'bottom-center')
    this.offset = offset
    this.element.className = 'map-marker'
    this.element.title = title
    this.setContent(content ?? picture(icon))
    this.setzIndex(zIndex)
    this.setAngle(angle)
    this.place()
  }

  getPosition(): Provider.Place {
    return toPlace(this.coordinate)
  }

  setPosition(position: LngLat): void {
    this.coordinate = toCoordinate(position)
    this.place()
  }

  /** Turns the shorter way round. */
  setAngle(degrees: number): void {
    this.angle += ((((degrees - this.angle) % 360) + 540) % 360) - 180
    this.pose()
  }

  setContent(content: string | HTMLElement): void {
    if (typeof content === 'string') this.element.innerHTML = content
    else this.element.replaceChildren(content)
  }

  setAnchor(anchor: Provider.Anchor): void {
    this.anchor = anchor
    this.pose()
  }

  setOffset(offset: Provider.Pixels): void {
    this.offset = offset
    this.place()
  }

  setzIndex(zIndex: number): void {
    this.element.style.zIndex = String(zIndex)
  }

  /** Takes the map's conversion from coordinates to pixels. */
  follow(toPixel: ToPixel): void {
    this.toPixel = toPixel
    this.place()
  }

  /** A marker takes pointer events only once it has a click listener; otherwise gestures pass through to the map. */
  override on(name: 'click', listener: (event: Provider.Tap) => void): void {
    super.on(name, listener)
    this.element.style.pointerEvents = 'auto'
  }

  extent(): Extent {
    const [x = 0, y = 0] = this.coordinate
    return [x, y, x, y]
  }

  /** Called for every frame, so that the marker moves with the map. */
  place(): void {
    const pixel = this.toPixel(this.coordinate)
    const [aside, down] = this.offset
    const spot = pixel ? `${snap((pixel[0] ?? 0) + aside)}px ${snap((pixel[1] ?? 0) + down)}px` : ''
    if (spot === this.spot) return
    if (!spot || !this.spot) this.element.style.visibility = spot ? '' : 'hidden'
    this.element.style.translate = this.spot = spot
  }

  /** Apart from the place, which changes far more often. */
  private pose(): void {
    const [left, top] = SHARES[this.anchor]
    this.element.style.transform = `translate(-${left}%, -${top}%) rotate(${this.angle}deg)`
  }
}

/** To whole pixels of the screen: the content stays sharp, and a smaller move changes no style. */
const snap = (px: number): number => Math.round(px * PIXEL_RATIO) / PIXEL_RATIO

function picture(address = ''): HTMLElement {
  const image = new Image()
  image.src = address
  image.alt = ''
  return image
}
