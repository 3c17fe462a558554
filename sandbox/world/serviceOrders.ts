import { type Model, models } from './models'
import { riders } from './riders'
import { DAY, lastMoment } from './time'
import { vehicles } from './vehicles'
import { part, type World } from './world'

export interface Product {
  id: string
  name: string
  model: Model
  paint: string
  priceCents: number
  /** A vehicle is reserved with a deposit. */
  depositCents: number
  /** Of connected service; 0 for a vehicle. */
  days: number
}

export interface ServiceOrder {
  id: string
  userId: string
  product: Product
  /** The vehicle that a package extends. */
  carVin: string
  time: number
  paidAt?: number
  /** The id of the payment that was last prepared for it. */
  prepayId?: string
  isDeleted?: boolean
}

const PACKAGES: [name: string, years: number, yuan: number][] = [
  ['一年套餐', 1, 99],
  ['两年套餐', 2, 178],
  ['三年套餐', 3, 238],
]

export const packagesFor = (model: Model): Product[] =>
  PACKAGES.map(([name, years, yuan]) => ({
    id: `${model.modelId}-${years}y`,
    name,
    model,
    paint: model.colours[0]!.paint,
    priceCents: yuan * 100,
    depositCents: 0,
    days: years * 365,
  }))

export const variantsOf = (model: Model): Product[] =>
  model.colours.map(({ name, paint }) => ({
    id: `${model.modelId}-${paint}`,
    name,
    model,
    paint,
    priceCents: model.price * 100,
    depositCents: 50_000,
    days: 0,
  }))

export const products = models.flatMap((model) => [...packagesFor(model), ...variantsOf(model)])

/** The newest first. */
export const serviceOrders = part((world): ServiceOrder[] => {
  const userId = riders(world).all[0]?.userId ?? ''
  const { model, carVin } = vehicles(world).all[0]!
  const [renewed, reserved] = [world.now - 149 * DAY, world.now - 440 * DAY]
  return [
    { id: '2', userId, product: packagesFor(model)[0]!, carVin, time: renewed, paidAt: renewed },
    { id: '1', userId, product: variantsOf(model)[0]!, carVin: '', time: reserved, paidAt: reserved },
  ]
})

/** An expired service starts again today; a running one is extended. */
export function settle(order: ServiceOrder, world: World): void {
  if (order.paidAt) return
  order.paidAt = world.now
  const vehicle = order.carVin ? vehicles(world).find(order.carVin) : undefined
  if (vehicle)
    vehicle.serviceUntil = lastMoment(Math.max(vehicle.serviceUntil, world.now), order.product.days)
}
