import { riders } from '../../riders'
import { DAY, HOUR } from '../../time'
import { part, type World } from '../../world'
import { productOf, products } from './catalog'
import type { Item } from './prices'

// What each member has marked in the mall. The first rider has been shopping already.

/** A list for each member. */
export function listByMember<Entry>(ofFirstRider: (world: World) => Entry[]) {
  const lists = part((world) => new Map([[riders(world).all[0]?.userId, ofFirstRider(world)]]))
  return (world: World, uid: string): Entry[] => {
    const list = lists(world).get(uid) ?? []
    lists(world).set(uid, list)
    return list
  }
}

export function removeFrom<Entry>(list: Entry[], isRemoved: (entry: Entry) => boolean): void {
  list.splice(0, list.length, ...list.filter((entry) => !isRemoved(entry)))
}

/** The newest first. `is_zg` is 1 for a paid column, which may have the same id as a product. */
export const favourites = listByMember(() => [
  ...[1017, 1007, 1021].map((pid) => ({ pid, is_zg: 0 })),
  ...[1007, 1001].map((pid) => ({ pid, is_zg: 1 })),
])

/** The newest first, one for each product. Product 999 has left the shelves. */
export const visits = listByMember(({ now }) =>
  [1017, 1023, 1026, 999, 1003, 1030].map((productId, place) => ({
    productId,
    time: now - HOUR - Math.floor(place / 2) * DAY,
  })),
)

export interface CartLine extends Item {
  id: string
}

export const cartLineId = ({ sku, plan }: Item): string => `${sku.unique}-${plan}`

export const cart = listByMember((world) =>
  [
    { id: 1025, count: 2 },
    { id: 1005, count: 1 },
    { id: 1014, count: 1 },
  ].map(({ id, count }): CartLine => {
    const product = productOf(products(world), id)
    const item = { product, sku: product.skus[0], count, plan: 0 }
    return { ...item, id: cartLineId(item) }
  }),
)
