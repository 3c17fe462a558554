import type { CDPSession, Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'

/** How much slower than this machine the phone of a bench is. */
export const SLOWDOWN = 4

/** For a limit that is given for a phone at full speed. */
export const atFullSpeed = (limit: number): number => limit * SLOWDOWN

/** What a bench gets in every round: a new browser on a slow phone. */
export interface Round {
  page: Page
  sandbox: Sandbox
  /** Sets the speed of the processor and the network. A second session's limits would only add to this one's. */
  phone: CDPSession
  /** Goes on in a tab that has run nothing yet, as an app does at its start. Storage and cache stay. */
  inNewTab: () => Promise<Round>
  /** Opens an address and returns the milliseconds until an element, with this text, is painted. */
  load: (address: string, selector: string, text?: string) => Promise<number>
  /** Taps a button and returns the milliseconds until the frame that shows one more of a class. */
  tap: (name: string, className: string) => Promise<number>
}

export interface Bench {
  name: string
  /** Milliseconds unless given. */
  unit?: string
  /** What it must reach. */
  limit?: number
  /** Runs the app as riders get it, in "prod": without the gallery, the panel and `__phone`. */
  asShipped?: boolean
  /** Slows down neither processor nor network, for a figure that doesn't depend on them. */
  unthrottled?: boolean
  run: (round: Round) => Promise<number>
}

/** For benches that read different figures off one measurement: the first to run measures for all, round by round. */
export function sharedFigures<Name extends string>(
  measure: (round: Round) => Promise<Record<Name, number>>,
): (name: Name) => Bench['run'] {
  const measured: Record<Name, number>[] = []
  return (name) => {
    let rounds = 0
    return async (round) => (measured[rounds++] ??= await measure(round))[name]
  }
}
