/*
 * Delivers the device's position, once or continuously, and hands places to a map app. Both ways
 * of asking pass the permission check first and then share one source, which is either the
 * browser's geolocation or a simulated rider on a timer. Inside, positions stay in gcj02, and a
 * conversion to wgs84 comes last, just before the caller gets the result. Whoever starts the
 * source must call the function it returns, or it goes on reporting.
 */
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { callDevice, failure, unavailable } from './callDevice'
import { type Coordinates, toGcj02, toWgs84 } from './coordinates'
import { guard, refusal } from './permissions'
import { visitApp } from './screens'
import { isPhone, simulation } from './simulation'

export interface Position extends Coordinates {
  accuracy: number
  altitude: number
  /** In metres per second. */
  speed: number
  /** Only when requested; absent when the map service finds none. */
  address?: PlaceAddress
}

export interface PlaceAddress {
  province: string
  city: string
  district: string
  street: string
}

export interface PositionOptions {
  /** Defaults to gcj02, which the maps use. */
  type?: 'gcj02' | 'wgs84'
  highAccuracy?: boolean
  altitude?: boolean
  geocode?: boolean
  timeout?: number
  permissionType?: string
}

const FIRST_FIX_DELAY_MS = 200
const FIX_INTERVAL_MS = 1000
const DEFAULT_TIMEOUT_MS = 10_000
const METRES_PER_DEGREE = 111_320

/** The simulated rider circles the set position: speed in m/s, radius in metres. */
const MOVEMENTS = {
  still: { speed: 0, radius: 0 },
  walking: { speed: 1.2, radius: 30 },
  riding: { speed: 13, radius: 700 },
}

/** The simulated rider's current position and heading. */
export function simulatedPosition(): Position & { heading: number } {
  const { latitude, longitude, movement } = simulation.position
  const { speed, radius } = MOVEMENTS[movement]
  // The angle follows from the clock alone, so no state is kept between calls. When riding, a lap
  // takes 2π × 700 / 13, about 338 s. At angle 0 the rider is at the circle's northern end and
  // heads east, at 90 degrees. For "still", the leading `radius &&` gives 0 and avoids 0 / 0.
  const angle = radius && ((Date.now() / 1000) * speed) / radius
  // The radius in degrees of latitude: 700 m are about 0.0063. Degrees of longitude get narrower
  // towards the poles, which is why the longitude below is also divided by the cosine of the
  // latitude.
  const reach = radius / METRES_PER_DEGREE
  return {
    latitude: latitude + reach * Math.cos(angle),
    longitude: longitude + (reach * Math.sin(angle)) / Math.cos((latitude * Math.PI) / 180),
    heading: (90 + (angle * 180) / Math.PI) % 360,
    accuracy: 12,
    altitude: 9,
    speed,
  }
}

type Found = (position: Position) => void
type Failed = (reason: unknown) => void

/** Reports positions in gcj02 until it is stopped. */
function follow(highAccuracy: boolean | undefined, found: Found, failed: Failed): () => void {
  if (!WITH_STAND_INS || !isPhone.value || simulation.position.source === 'browser') {
    const watch = navigator.geolocation.watchPosition(
      ({ coords }) => {
        const { accuracy, altitude, speed } = coords
        // Browsers report WGS84, so the coordinates are converted here. Altitude and speed are
        // null on devices that can't measure them, and become 0.
        found({ ...toGcj02(coords), accuracy, altitude: altitude ?? 0, speed: speed ?? 0 })
      },
      ({ code, PERMISSION_DENIED }) =>
        failed(code === PERMISSION_DENIED ? refusal('location') : failure(code, t('device.noPosition'))),
      { enableHighAccuracy: highAccuracy },
    )
    return () => navigator.geolocation.clearWatch(watch)
  }

  let timer = setTimeout(function next() {
    // The next fix is scheduled before this one is requested, so a call that fails or hangs
    // doesn't end the series. `timer` has to be replaced each time, as stopping clears only the
    // latest one.
    timer = setTimeout(next, FIX_INTERVAL_MS)
    callDevice('position', simulatedPosition).then(found, failed)
  }, FIRST_FIX_DELAY_MS)
  return () => clearTimeout(timer)
}

const inSystem = (position: Position, type: PositionOptions['type']): Position =>
  type === 'wgs84' ? { ...position, ...toWgs84(position) } : position

/** Asks for the permission first. */
export function watchPosition(
  options: PositionOptions,
  listener: Found,
  onFailure: Failed = () => {},
): () => void {
  // Covers the time in which `stop` is still the empty function: ending the watch while the
  // permission is being asked for sets only this flag, which is checked before the source starts.
  // It also silences answers that were under way when the watch ended.
  let isOver = false
  let stop = () => {}
  guard('getLocation', ['location'], options.permissionType)
    .then(() => {
      if (isOver) return
      stop = follow(
        options.highAccuracy,
        (position) => isOver || listener(inSystem(position, options.type)),
        (reason) => isOver || onFailure(reason),
      )
    })
    .catch((reason) => isOver || onFailure(reason))
  return () => {
    isOver = true
    stop()
  }
}

export async function getPosition(options: PositionOptions = {}): Promise<Position> {
  await guard('getLocation', ['location'], options.permissionType)
  const position = await firstFix(options)
  // The lookup needs gcj02, so it comes before the conversion. A failed lookup, or none provided,
  // leaves the address out instead of failing the request. The timeout covers the fix alone,
  // neither the permission prompt nor this step.
  const address = options.geocode && (await findAddress?.(position).catch(() => undefined))
  return { ...inSystem(position, options.type), ...(address && { address }) }
}

function firstFix({ highAccuracy, timeout = DEFAULT_TIMEOUT_MS }: PositionOptions): Promise<Position> {
  let stop = () => {}
  const fix = new Promise<Position>((resolve, reject) => {
    // The first report or failure settles the promise; later ones have no effect.
    const end = follow(highAccuracy, resolve, reject)
    const timer = setTimeout(() => reject(failure(3, t('device.noPosition'))), timeout)
    // The promise's function runs synchronously, so `stop` is already this one when it is passed
    // to `finally`. Success, failure and timeout thus all end the source and the timer.
    stop = () => {
      end()
      clearTimeout(timer)
    }
  })
  return fix.finally(stop)
}

let findAddress: ((place: Coordinates) => Promise<PlaceAddress>) | undefined

/** The app supplies the function that looks up the address of a gcj02 position. */
export function provideAddresses(find: (place: Coordinates) => Promise<PlaceAddress>): void {
  findAddress = find
}

/** Shows a place in the phone's own map app. */
export async function openMapView(place: Coordinates & { name?: string; address?: string }): Promise<void> {
  const { latitude, longitude, name, address } = place
  const spot = `${latitude.toFixed(6)}, ${longitude.toFixed(6)}`
  // The title takes the best description there is, and the text the next one. A name and an
  // address fill both; an address alone becomes the title above the coordinates; with neither,
  // both show the coordinates.
  const visit = { app: 'amap', title: name || address || spot, text: (name && address) || spot } as const
  await callDevice('apps', () => {
    if (!WITH_STAND_INS) throw unavailable()
    // Not awaited, so the caller goes on without waiting for the user to return from the map app.
    void visitApp(visit)
  })
}
