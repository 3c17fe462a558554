import dayjs from 'dayjs'
import { metresAfter, speedAfter } from './ride'
import { HOUR, MINUTE, SECOND } from './time'
import { type Path, town } from './town/town'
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
const outings = [
  ['云顶山观景台', '环湖路加油站'],
  ['半山森林驿站'],
  ['江晖湿地公园', '滨江大道观潮亭'],
  ['摩友之家俱乐部', '赛车公园卡丁车场'],
  ['风口咖啡·骑士驿站', '镜湖音乐喷泉'],
]

/** What each vehicle rode in the last three months: to work and back, and into the hills at weekends. */
class Trips {
  private readonly held = new Map<Vehicle, Trip[]>()
  private readonly routes = new Map<string, Path>()

  constructor(private readonly world: World) {}

  /** The newest first. */
  of(vehicle: Vehicle): Trip[] {
    let trips = this.held.get(vehicle)
    if (!trips) this.held.set(vehicle, (trips = vehicle.bindUserId ? this.make(vehicle) : []))
    return trips
  }

  between(vehicle: Vehicle, from: number, until: number): Trip[] {
    return this.of(vehicle).filter((trip) => trip.start >= from && trip.start <= until)
  }

  delete(id: string): void {
    for (const [vehicle, trips] of this.held) {
      this.held.set(
        vehicle,
        trips.filter((trip) => trip.id !== id),
      )
    }
  }

  clear(): void {
    for (const vehicle of vehicles(this.world).all) this.held.set(vehicle, [])
  }

  private make(vehicle: Vehicle): Trip[] {
    const random = this.world.random(`trips ${vehicle.carUuid}`)
    const trips: Trip[] = []
    const today = dayjs(this.world.now).startOf('day')
    const ride = (start: number, ...stops: string[]) => {
      const path = this.route(stops)
      const end = start + secondsFor(path) * SECOND
      const [from = '', to = ''] = [stops[0], stops.at(-1)]
      if (end < this.world.now) trips.push({ id: `${start / SECOND}`, vehicle, from, to, path, start, end })
    }
    for (let back = 90; back >= 0; back--) {
      const day = today.subtract(back, 'day')
      const at = (hour: number) =>
        day.valueOf() + Math.round((hour * HOUR + random.between(0, 40 * MINUTE)) / SECOND) * SECOND
      if (day.day() % 6 === 0) {
        if (random.chance(0.75)) ride(at(9), HOME, ...random.pick(outings), HOME)
      } else if (random.chance(0.72)) {
        ride(at(8), HOME, WORK)
        ride(at(18), WORK, HOME)
      }
    }
    return trips.reverse()
  }

  private route(stops: string[]): Path {
    const key = stops.join()
    const known = this.routes.get(key) ?? town().route(...stops.map((name) => town().place(name).point))
    this.routes.set(key, known)
    return known
  }
}

export const trips = part((world) => new Trips(world))

function secondsFor(path: Path): number {
  let seconds = path.length / 12
  while (metresAfter(seconds) < path.length) seconds += 5
  return Math.round(seconds)
}

/** A point every ten seconds, as the terminal records them. */
export function trackOf({ path, start, end }: Trip): TrackPoint[] {
  const count = Math.floor((end - start) / (10 * SECOND))
  return Array.from({ length: count + 1 }, (_, index) => {
    const seconds = index * 10
    const speed = index === 0 || index === count ? 0 : speedAfter(seconds)
    const gear = Math.max(1, Math.min(6, Math.ceil(speed / 14)))
    const rev = speed ? Math.round(1900 + (speed * 620) / gear) : 1350
    return { time: start + seconds * SECOND, ...path.at(metresAfter(seconds)), speed, rev }
  })
}

export function totals(rides: Trip[]) {
  const metres = rides.reduce((sum, trip) => sum + trip.path.length, 0)
  const seconds = rides.reduce((sum, trip) => sum + (trip.end - trip.start) / SECOND, 0)
  return {
    count: rides.length,
    kilometres: metres / 1000,
    seconds,
    speed: seconds ? (metres / seconds) * 3.6 : 0,
  }
}
