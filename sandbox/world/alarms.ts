/*
 * Builds each rider's alarm list from two sources: a stored list, made of random history plus
 * fence crossings, and vibration alarms worked out from the clock on every read. Reading through
 * of or unread also collects new fence crossings, which go both into the stored list and into a
 * queue for pushing. takeUnpushed only empties that queue and doesn't look for crossings itself,
 * so it returns what earlier reads have found. Unread counts depend on a per-rider time mark, not
 * on flags in the alarms.
 */
import { fences } from './fences'
import type { Rider } from './riders'
import { DAY, HOUR, MINUTE } from './time'
import { type Position, toPosition } from './town/town'
import { type Vehicle, vehicles } from './vehicles'
import { part, type World } from './world'

export interface Alarm {
  id: string
  vehicle: Vehicle
  kind: AlarmKind
  time: number
  position: Position
}

interface AlarmKind {
  warnType: number
  alarmName: string
  extInfoStr: string
}

const vibration: AlarmKind = { warnType: 62466, alarmName: '震动报警', extInfoStr: '' }
const fenceLeft: AlarmKind = { warnType: 44, alarmName: '驶出电子围栏', extInfoStr: '' }
const fenceEntered: AlarmKind = { warnType: 43, alarmName: '驶入电子围栏', extInfoStr: '' }
/**
 * Vibration fills two of the six places, which makes it the likelier pick.
 */
const kinds: AlarmKind[] = [
  vibration,
  vibration,
  { warnType: 62465, alarmName: '蓄电池低电压报警', extInfoStr: '蓄电池电压 11.6V，请及时充电。' },
  fenceLeft,
  fenceEntered,
  { warnType: 62473, alarmName: '发动机水温过高提醒', extInfoStr: '水温 112℃，请停车检查冷却液。' },
]

/** The interval between the vibration alarms of a parked vehicle. */
const NUDGED_EVERY = 6 * MINUTE

/** Starts with a month of past alarms, and adds one every few minutes. */
class Alarms {
  private past: Alarm[]
  private unpushed: Alarm[] = []
  private began: number
  private readonly readUntil = new Map<string, number>()

  constructor(private readonly world: World) {
    this.past = vehicles(world).all.flatMap((vehicle, index) => this.history(vehicle, index))
    this.began = world.now
  }

  /** The newest first. */
  of(rider: Rider): Alarm[] {
    // Must come before this.past is read below, or a crossing found now would be missing from this
    // answer.
    this.watchFences()
    const own = vehicles(this.world).of(rider)
    const parked = own.filter((vehicle) => !vehicle.current && vehicle.settings.vibrationAlarmPush)
    // Whole intervals since the start: after 20 minutes this is 3, giving alarms at minutes 6, 12
    // and 18 with ids 90, 91 and 92. They are never stored, so the same count and start must
    // reproduce the same alarms.
    const since = Math.floor((this.world.now - this.began) / NUDGED_EVERY)
    const fresh = parked.slice(0, 1).flatMap((vehicle) =>
      Array.from({ length: Math.max(0, since) }, (_, count): Alarm => {
        const time = this.began + (count + 1) * NUDGED_EVERY
        return { id: `9${count}`, vehicle, kind: vibration, time, position: this.place(vehicle, time) }
      }),
    )
    // A vehicle's alarms from before it was bound stay hidden from its present rider.
    const past = this.past.filter(
      (alarm) => own.includes(alarm.vehicle) && alarm.time > alarm.vehicle.boundSince,
    )
    return [...past, ...fresh].sort((one, other) => other.time - one.time)
  }

  unread(rider: Rider): number {
    // A rider who has never marked anything as read finds the alarms of the last day before the
    // start unread.
    const until = this.readUntil.get(rider.userId) ?? this.began - DAY
    return this.of(rider).filter((alarm) => alarm.time > until).length
  }

  markRead(rider: Rider): void {
    this.readUntil.set(rider.userId, this.world.now)
  }

  clear(): void {
    this.past = []
    // Moving the start forward also removes the computed vibration alarms, which emptying the
    // stored list can't do.
    this.began = this.world.now
  }

  /** The rider's fence alarms that no phone has been told of yet, the oldest first. */
  takeUnpushed({ userId }: Rider): Alarm[] {
    const own = this.unpushed.filter(({ vehicle }) => vehicle.bindUserId === userId)
    this.unpushed = this.unpushed.filter((alarm) => !own.includes(alarm))
    return own
  }

  private watchFences(): void {
    for (const { vehicle, time, hasEntered } of fences(this.world).newCrossings(this.world.now)) {
      const kind = hasEntered ? fenceEntered : fenceLeft
      const alarm = { id: `8${time}`, vehicle, kind, time, position: this.place(vehicle, time) }
      this.past.push(alarm)
      this.unpushed.push(alarm)
    }
  }

  private history(vehicle: Vehicle, index: number): Alarm[] {
    const random = this.world.random(`alarms ${index}`)
    let time = this.world.now
    return Array.from({ length: 24 }, (_, count) => {
      // Each step goes 5 to 40 hours further back, so the list runs newest first and its 24th
      // alarm lies 5 to 40 days ago.
      time -= random.between(5 * HOUR, 40 * HOUR)
      const kind = count ? random.pick(kinds) : vibration
      return { id: `${index + 1}${100 + count}`, vehicle, kind, time, position: this.place(vehicle, time) }
    })
  }

  private place({ ride }: Vehicle, time: number): Position {
    return toPosition(ride.at(time).point)
  }
}

export const alarms = part((world) => new Alarms(world))
