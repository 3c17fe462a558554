/*
 * Makes up and keeps the trips of each vehicle, and derives speeds and tracks from them. A
 * vehicle's list is made on the first call of of, from a generator seeded with its carUuid, and is
 * held from then on; endRide, delete and clear replace that held list. A trip stores only its path
 * and times: speedsOf spreads the path's length over the recorded points, and trackOf walks along
 * the path with those speeds.
 */
import dayjs from 'dayjs'
import { HOUR, MINUTE, SECOND } from './time'
import { Path, type Point } from './town/geometry'
import { town } from './town/town'
import { type Vehicle, vehicles } from './vehicles'
import { part, type World } from './world'

export interface Trip {
  id: string
  vehicle: Vehicle
  from: string
  to: string
  path: Path
  start: number
  end: number
  /** The time between two recorded points. */
  intervalSeconds: number
}

export interface TrackPoint {
  time: number
  point: readonly [number, number]
  heading: number
  speed: number
  rev: number
}

const HOME = '江畔里小区'
const WORK = '紫荆软件园'
/**
 * make rides out to these stops in reverse order and comes home from the first one, so the first
 * is the far end of the day.
 */
const outings = [
  ['云顶山观景台', '环湖路加油站'],
  ['半山森林驿站'],
  ['江晖湿地公园', '滨江大道观潮亭'],
  ['摩友之家俱乐部', '赛车公园卡丁车场'],
  ['风口咖啡·骑士驿站', '镜湖音乐喷泉'],
]

/** A whole day out, recorded every second. */
const TOUR = [
  HOME,
  ...outings.flat(),
  WORK,
  '半山森林驿站',
  '云顶山观景台',
  '江南夜市',
  '城东公园',
  '翠柏花园',
  '海创科技园',
  '运河公园',
  '云顶山脚停车场',
  '江晖湿地公园',
  '城北加油站',
  '云顶山观景台',
]
const TOUR_DAYS_AGO = 100
/**
 * One point a second makes the tour last 19,999 seconds, a little over five and a half hours.
 */
const TOUR_POINTS = 20_000

const METRES_PER_SECOND = 11.5

/** What each vehicle rode in the last year, since it was bound: to work and back, and into the hills at weekends. */
class Trips {
  private readonly held = new Map<Vehicle, Trip[]>()
  private readonly routes = new Map<string, Path>()
  private readonly deleted: Trip[] = []

  constructor(private readonly world: World) {}

  /** The newest first. */
  of(vehicle: Vehicle): Trip[] {
    let trips = this.held.get(vehicle)
    // An empty list is held too, so a vehicle first asked for while unbound gets no past trips
    // when it is bound later.
    if (!trips) this.held.set(vehicle, (trips = vehicle.bindUserId ? this.make(vehicle) : []))
    return trips
  }

  between(vehicle: Vehicle, from: number, until: number): Trip[] {
    return this.of(vehicle).filter((trip) => trip.start >= from && trip.start <= until)
  }

  /** Deleted trips still count towards a vehicle's totals. */
  withDeleted(vehicle: Vehicle): Trip[] {
    return [...this.of(vehicle), ...this.deleted.filter((trip) => trip.vehicle === vehicle)]
  }

  /** Switches the vehicle off. Its ride is a trip from then on, unless it ended within a minute. */
  endRide(vehicle: Vehicle): void {
    const { ride, terminalId } = vehicle
    const { now } = this.world
    // A trip's track is asked for by its start, in whole seconds.
    const start = Math.floor((ride.since ?? now) / SECOND) * SECOND
    // One point for each second, both ends included, so 60 points are a ride of 59 seconds and are
    // dropped, while 61 make a trip.
    const points: Point[] = []
    for (let time = start; time <= now; time += SECOND) points.push(ride.at(time).point)
    ride.stop(now)
    if (points.length * SECOND <= MINUTE) return

    // The empty text matches all places, so the first result is the place nearest to the point.
    const placeAt = (point?: Point) => town().search('', point)[0]?.name ?? ''
    const trip: Trip = {
      id: `${terminalId}${start / SECOND}`,
      vehicle,
      from: placeAt(points[0]),
      to: placeAt(points.at(-1)),
      path: new Path(points),
      start,
      end: start + (points.length - 1) * SECOND,
      intervalSeconds: 10,
    }
    // Put in front to keep the newest first.
    this.held.set(vehicle, [trip, ...this.of(vehicle)])
  }

  delete(trip: Trip): void {
    this.deleted.push(trip)
    // Compares objects, so the trip has to be one that of returned.
    this.held.set(
      trip.vehicle,
      this.of(trip.vehicle).filter((other) => other !== trip),
    )
  }

  clear(): void {
    // Setting empty lists, rather than removing them, keeps of from making the year again. These
    // trips do not go to the deleted ones.
    for (const vehicle of vehicles(this.world).all) this.held.set(vehicle, [])
  }

  private make(vehicle: Vehicle): Trip[] {
    const random = this.world.random(`trips ${vehicle.carUuid}`)
    const trips: Trip[] = []
    const today = dayjs(this.world.now).startOf('day')
    const ride = (start: number, ...stops: string[]) => {
      const path = this.route(stops)
      // The tour is told by its number of stops, 22; the other rides have two or three.
      const isTour = stops.length === TOUR.length
      // 11.5 kilometres take 1000 seconds at the usual pace, and between 900 and 1200 after the
      // random factor.
      const seconds = isTour ? TOUR_POINTS - 1 : (path.length / METRES_PER_SECOND) * random.between(0.9, 1.2)
      const end = start + Math.round(seconds) * SECOND
      const [from = '', to = ''] = [stops[0], stops.at(-1)]
      const id = `${vehicle.terminalId}${start / SECOND}`
      // Tested after the random draws, so the binding date does not change the trips that remain.
      // A ride of today appears only once it is over.
      if (start > vehicle.boundSince && end < this.world.now)
        trips.push({ id, vehicle, from, to, path, start, end, intervalSeconds: isTour ? 1 : 10 })
    }
    for (let back = 365; back >= 0; back--) {
      const day = today.subtract(back, 'day')
      // Up to 40 minutes past the hour, in whole seconds, because the trip's id and track use the
      // start in seconds.
      const at = (hour: number) =>
        day.valueOf() + Math.round((hour * HOUR + random.between(0, 40 * MINUTE)) / SECOND) * SECOND
      if (back === TOUR_DAYS_AGO) {
        ride(at(8), ...TOUR)
      } else if (day.day() % 6 === 0) {
        // Days 0 and 6 are Sunday and Saturday. Today and yesterday have their rides without a
        // draw, so there is something recent to show.
        if (back > 1 && !random.chance(0.7)) continue
        const stops = random.pick(outings)
        ride(at(9), HOME, ...stops.toReversed())
        ride(at(15), stops[0]!, HOME)
      } else if (back <= 1 || random.chance(back < 45 ? 0.7 : 0.3)) {
        ride(at(8), HOME, WORK)
        ride(at(18), WORK, HOME)
      }
    }
    // The loop runs from the oldest day to today, while of promises the newest first.
    return trips.reverse()
  }

  private route(stops: string[]): Path {
    // Trips with the same stops in the same order share one Path object.
    const key = stops.join()
    const known = this.routes.get(key) ?? town().route(...stops.map((name) => town().place(name).point))
    this.routes.set(key, known)
    return known
  }
}

export const trips = part((world) => new Trips(world))

/** The speed in km/h at each recorded point: long waves of open road and town, which add up to the path's length. */
export function speedsOf({ path, start, end, intervalSeconds }: Trip): number[] {
  // 1000 seconds at an interval of 10 give 100 steps and 101 points. The trip has to last at least
  // one interval, since share divides by count.
  const count = Math.floor((end - start) / SECOND / intervalSeconds)
  // Taken from the start, so trips on the same path get different waves.
  const phase = (start / SECOND) % 997
  const waves = Array.from({ length: count + 1 }, (_, index) => {
    const share = index / count
    const wave = (turns: number) => Math.sin(share * turns + phase * turns)
    // Rises from 0 over the first thirtieth of the trip and falls back to 0 over the last, so it
    // begins and ends at a standstill.
    const rolling = Math.min(1, share * 30, (1 - share) * 30)
    return rolling * Math.max(0.08, 1 + 0.42 * wave(11) + 0.3 * wave(27) + 0.13 * wave(71) + 0.04 * wave(233))
  })
  // Scales the waves so that the steps add up to the path. With 6000 metres and a sum of 100, a
  // wave of 1.5 is 90 metres in 10 seconds, or 32.4 km/h.
  const metresPerWave = path.length / waves.reduce((sum, wave) => sum + wave)
  return waves.map((wave) => ((wave * metresPerWave) / intervalSeconds) * 3.6)
}

export function trackOf(trip: Trip): TrackPoint[] {
  const { path, start, intervalSeconds } = trip
  let metres = 0
  return speedsOf(trip).map((speed, index) => {
    // Added before the position is read: the first speed is 0, so the first point is the start of
    // the path and the last one its end.
    metres += (speed / 3.6) * intervalSeconds
    // One gear for each 16 km/h, up to the sixth. At 60 km/h that is gear 4 and 6300 revolutions;
    // at a standstill the engine idles at 1350.
    const gear = Math.min(6, Math.ceil(speed / 16))
    const rev = speed ? Math.round(1500 + (speed * 480) / (gear + 2)) : 1350
    return { time: start + index * intervalSeconds * SECOND, ...path.at(metres), speed, rev }
  })
}

export function totals(rides: Trip[]) {
  const metres = rides.reduce((sum, trip) => sum + trip.path.length, 0)
  const seconds = rides.reduce((sum, trip) => sum + (trip.end - trip.start) / SECOND, 0)
  // The speed is total distance over total time, so long trips weigh more; without rides it is 0.
  return {
    count: rides.length,
    kilometres: metres / 1000,
    seconds,
    speed: seconds ? (metres / seconds) * 3.6 : 0,
  }
}
