/*
 * Keeps each member's shelf of columns and decides from it who may read an issue. Columns put
 * aside and columns subscribed to share one list, and `boughtAt` alone tells them apart.
 */
import { DAY } from '../../time'
import type { World } from '../../world'
import type { Column } from '../goods'
import { listByMember } from '../mall/marks'
import { columnOf, type Issue } from './catalog'

interface ShelfEntry {
  column: Column
  /** Undefined for a column that was only put aside. */
  boughtAt?: number
  readAt: number
  lastRead?: Issue
}

/** The newest first. The first rider has subscribed to two free courses. */
export const shelfOf = listByMember<ShelfEntry>(({ now }) => [
  { column: columnOf(1009), boughtAt: now - 9 * DAY, readAt: now - DAY },
  { column: columnOf(1003), boughtAt: now - 20 * DAY, readAt: now - 20 * DAY },
])

export const shelfEntry = (world: World, uid: string | undefined, column: Column) =>
  uid ? shelfOf(world, uid).find((entry) => entry.column === column) : undefined

export const ownsColumn = (world: World, uid: string | undefined, column: Column): boolean =>
  shelfEntry(world, uid, column)?.boughtAt !== undefined

/**
 * Hands back the existing entry if there is one, so a column stands on a shelf once. Callers
 * change the returned entry in place.
 */
export function shelve(world: World, uid: string, column: Column): ShelfEntry {
  const known = shelfEntry(world, uid, column)
  const entry = known ?? { column, readAt: 0 }
  if (!known) shelfOf(world, uid).unshift(entry)
  return entry
}

/**
 * `??=` keeps the first purchase time, so granting a column again changes nothing.
 */
export function grantColumn(world: World, uid: string, column: Column): void {
  shelve(world, uid, column).boughtAt ??= world.now
}

/**
 * Trial and free issues are open even without a uid.
 */
export const mayRead = (world: World, uid: string | undefined, { column, isTrial }: Issue): boolean =>
  isTrial || Boolean(column.is_free) || ownsColumn(world, uid, column)
