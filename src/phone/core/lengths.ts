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

/** @public */
export function pxToRpx(length: Length, designWidth = DESIGN_WIDTH): number {
  return (amount(length) * designWidth) / rpx(DESIGN_WIDTH)
}

function vwToPx(length: Length, width = systemInfo().windowWidth): number {
  return (amount(length) * width) / 100
}

function vhToPx(length: Length, height = systemInfo().windowHeight): number {
  return (amount(length) * height) / 100
}

function percentToPx(length: Length, base = systemInfo().windowHeight): number {
  return (amount(length) * base) / 100
}

/** Converts a number, or a string in rpx, %, vw or vh, to px; null for anything else. */
export function toPx(length: unknown, base?: number): number | null {
  if (typeof length === 'number') return length
  if (typeof length !== 'string') return null
  if (length.includes('rpx')) return rpxToPx(length)
  if (length.includes('%')) return percentToPx(length, base)
  if (length.includes('vw')) return vwToPx(length)
  if (length.includes('vh')) return vhToPx(length)
  return null
}
