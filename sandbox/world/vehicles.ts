/*
 * Sets up the world's vehicles and keeps track of who they are bound to. The constructor lists
 * what is special about each one, and build adds ids, defaults and a ride along a round of places
 * in the town. The objects are shared and changed in place, so a binding or a switch of the
 * current vehicle is seen by everyone who holds one. Riders are linked only by their user id.
 */
import type { DataRecord } from '@/kit/data'
import { type Colour, type Model, models } from './models'
import { Ride } from './ride'
import { type Rider, riders } from './riders'
import { DAY, lastMoment } from './time'
import { town } from './town/town'
import { part, type World } from './world'

export interface Vehicle {
  carUuid: string
  carVin: string
  terminalId: string
  tboxId: string
  carNo: string
  nickName: string
  model: Model
  colour: Colour
  /** The rider it is bound to, if any. */
  bindUserId: string
  /**
   * Trips made up for the past start after this moment.
   */
  boundSince: number
  current: boolean
  delivered: boolean
  /** End of the connected service; 0 before the first binding. */
  serviceUntil: number
  ride: Ride
  /** Kilometres on the clock before the ride began. */
  mileage: number
  /** Percent of the tank used by then. */
  fuelUsed: number
  /** When it went offline. It reports nothing new meanwhile. */
  asleepSince: number | undefined
  /** Remote parameters and push switches, as the car detail shows them. */
  settings: DataRecord
}

/**
 * Copied for each vehicle in build, so a change to one leaves the others alone.
 */
const standardSettings = {
  lightTime: 15,
  noveiceMode: 0,
  vibrateRate: 3,
  vibrationAlarmPush: 1,
  battervAlarmPush: 1,
  waterHighAlarmPush: 1,
  revHighAlarmPush: 0,
}

class Vehicles {
  readonly all: Vehicle[]

  constructor(private readonly world: World) {
    const [first, second] = riders(world).all
    const { now } = world
    // The place in this list seeds the ids and sets the binding date, so new entries belong at the
    // end; one in between would change all that follow.
    const known: (Partial<Vehicle> & { model: Model; round: string[] })[] = [
      {
        model: models[0]!,
        round: [
          '江畔里小区',
          '望江府',
          '镜湖游船码头',
          '湖心公园',
          '文澜美术馆',
          '运河公园',
          '城东公园',
          '澜城东站',
        ],
        carNo: '浙A·6F208',
        nickName: '追风 500',
        bindUserId: first?.userId,
        current: true,
        serviceUntil: now + 216 * DAY,
        mileage: 8426,
      },
      {
        model: models[1]!,
        round: ['云顶山脚停车场', '云顶山观景台', '翠柏花园'],
        carNo: '浙A·0C91X',
        nickName: '周末去山里',
        bindUserId: first?.userId,
        serviceUntil: now + 12 * DAY,
        mileage: 15_230,
      },
      {
        model: models[4]!,
        round: ['星耀城', '万象汇购物中心'],
        carNo: '浙A·7K532',
        bindUserId: first?.userId,
        serviceUntil: now - 3 * DAY,
        mileage: 2914,
      },
      {
        model: models[2]!,
        round: ['奥体中心', '滨江大道观潮亭', '赛车公园卡丁车场'],
        carNo: '浙A·8R800',
        nickName: '小黑',
        bindUserId: second?.userId,
        current: true,
        serviceUntil: now + 340 * DAY,
        mileage: 4120,
      },
      { model: models[3]!, round: ['岚峰机车旗舰店（滨江店）', '星耀城'], mileage: 6 },
      { model: models[0]!, round: ['岚峰机车（城北店）', '半山森林驿站'], mileage: 3, delivered: false },
    ]
    this.all = known.map((own, index) => this.build(own, index))
  }

  of(rider: Rider): Vehicle[] {
    return this.all.filter((vehicle) => vehicle.bindUserId === rider.userId)
  }

  /** One that was delivered and belongs to nobody. */
  get bindable(): Vehicle | undefined {
    // At first this is the fifth vehicle; the sixth has no rider either but is not delivered.
    return this.all.find(({ delivered, bindUserId }) => delivered && !bindUserId)
  }

  /** By any of its ids. */
  find(id: unknown): Vehicle | undefined {
    // A missing id becomes the empty text, which matches nothing, because each id has a fixed
    // prefix. Numbers are compared as text.
    const text = String(id ?? '')
    return this.all.find(({ carUuid, carVin, terminalId, tboxId }) =>
      [carUuid, carVin, terminalId, tboxId].includes(text),
    )
  }

  bind(vehicle: Vehicle, rider: Rider): void {
    const { now } = this.world
    vehicle.bindUserId = rider.userId
    vehicle.boundSince = now
    // Only a first binding starts the year of service. A later one keeps the old end, even if that
    // has passed.
    vehicle.serviceUntil ||= lastMoment(now, 365)
  }

  unbind(vehicle: Vehicle): void {
    // boundSince and serviceUntil stay as they are, so the service runs on for the next rider.
    vehicle.bindUserId = ''
    vehicle.current = false
  }

  makeCurrent(vehicle: Vehicle, rider: Rider): void {
    // Clears the mark on the rider's other vehicles, so one at most is current. The vehicle has to
    // be bound to this rider first; otherwise none of the rider's is current afterwards.
    for (const other of this.of(rider)) other.current = other === vehicle
  }

  private build({ round, ...own }: { round: string[] } & Partial<Vehicle> & { model: Model }, index: number) {
    // Each vehicle has its own generator, so its ids do not depend on the others. The ids are
    // drawn in the order of the fields below, and changing that order changes them.
    const random = this.world.random(`vehicle ${index}`)
    const { now } = this.world
    // An unknown place name throws here.
    const stops = round.map((name) => town().place(name).point)
    // A current vehicle is on the road from the start, the others are parked. The first stop is
    // added again at the end of the route to close the round.
    const riding = own.current === true
    // The values of own come last and replace the defaults. Binding dates go from 420 days ago for
    // index 0 to 120 for index 5, so the first vehicle has a full year of trips.
    const vehicle: Vehicle = {
      carUuid: `c${random.digits(15)}`,
      carVin: `LRF${own.model.modelId}H${'ABCDEF'[index]}P${random.digits(7)}`,
      terminalId: `7${random.digits(9)}`,
      tboxId: `T${random.digits(11)}`,
      carNo: '',
      nickName: '',
      colour: own.model.colours[0]!,
      bindUserId: '',
      boundSince: now - (420 - 60 * index) * DAY,
      current: false,
      delivered: true,
      serviceUntil: 0,
      ride: new Ride(town().route(...stops, stops[0]!), { seconds: 0, since: riding ? now : undefined }),
      mileage: 0,
      fuelUsed: 38,
      asleepSince: undefined,
      settings: { ...standardSettings },
      ...own,
    }
    return vehicle
  }
}

export const vehicles = part((world) => new Vehicles(world))
