import { isRecord } from '@/kit/data'
import { Cancelled } from '@/kit/failure'
import { rpx, systemInfo } from '@/kit/system'

/** A length as a number or with its unit, such as "20vw". */
export type Length = number | string

const DESIGN_WIDTH = 750

function amount(length: Length): number {
  const number = typeof length === 'number' ? length : Number.parseFloat(length)
  if (Number.isNaN(number)) throw new Error('v must be a number!')
  return number
}

export function rpxToPx(length: Length, designWidth = DESIGN_WIDTH): number {
  return (amount(length) * rpx(DESIGN_WIDTH)) / designWidth
}

export function pxToRpx(length: Length, designWidth = DESIGN_WIDTH): number {
  return (amount(length) * designWidth) / rpx(DESIGN_WIDTH)
}

export function vwToPx(length: Length, width = systemInfo().windowWidth): number {
  return (amount(length) * width) / 100
}

export function vhToPx(length: Length, height = systemInfo().windowHeight): number {
  return (amount(length) * height) / 100
}

export function percentToPx(length: Length, base = systemInfo().windowHeight): number {
  return (amount(length) * base) / 100
}

/** Pixels for a number or a text in rpx, %, vw or vh; null for anything else. */
export function toPx(length: unknown, base?: number): number | null {
  if (typeof length === 'number') return length
  if (typeof length !== 'string') return null
  if (length.includes('rpx')) return rpxToPx(length)
  if (length.includes('%')) return percentToPx(length, base)
  if (length.includes('vw')) return vwToPx(length)
  if (length.includes('vh')) return vhToPx(length)
  return null
}

export function isValidLngLat(longitude: unknown, latitude: unknown): boolean {
  const isWithin = (degrees: unknown, limit: number) =>
    degrees !== undefined && degrees !== null && Math.abs(Number(degrees)) <= limit
  return isWithin(longitude, 180) && isWithin(latitude, 90)
}

export type LngLat = readonly [longitude: number, latitude: number]

const EARTH_RADIUS = { kilometers: 6371.0088, meters: 6_371_008.8 }

/** The great-circle distance, in kilometres unless told otherwise. */
export function distance(
  [fromLng, fromLat]: LngLat,
  [toLng, toLat]: LngLat,
  { units = 'kilometers' }: { units?: keyof typeof EARTH_RADIUS } = {},
): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const haversine = (angle: number) => Math.sin(angle / 2) ** 2
  const share =
    haversine(radians(toLat - fromLat)) +
    haversine(radians(toLng - fromLng)) * Math.cos(radians(fromLat)) * Math.cos(radians(toLat))
  return 2 * EARTH_RADIUS[units] * Math.atan2(Math.sqrt(share), Math.sqrt(1 - share))
}

/** A finite number, or a text that is nothing but one. */
export function isNumber(value: unknown): boolean {
  if (typeof value === 'number') return Number.isFinite(value)
  return typeof value === 'string' && value.trim() !== '' && Number.isFinite(Number(value))
}

export function isEmptyObject(value: unknown): boolean {
  return !isRecord(value) || Object.keys(value).length === 0
}

/** Runs tasks in the order they came, a few at a time. */
export class AsyncScheduler {
  private running = 0
  private waiting: { start: () => void; drop: () => void }[] = []

  constructor(private readonly limit = 2) {}

  add<T>(task: () => T | Promise<T>): Promise<T> {
    return new Promise<T>((resolve, reject) => {
      const start = async () => {
        try {
          resolve(await task())
        } catch (reason) {
          reject(reason)
        }
        this.running--
        this.pump()
      }
      this.waiting.push({ start, drop: () => reject(new Cancelled()) })
      this.pump()
    })
  }

  /** Drops what hasn't started; whoever waits for it gets `Cancelled`. */
  clear(): void {
    for (const { drop } of this.waiting.splice(0)) drop()
  }

  private pump(): void {
    while (this.running < this.limit) {
      const next = this.waiting.shift()
      if (!next) return
      this.running++
      next.start()
    }
  }
}

export const globalParallelTask = new AsyncScheduler()
