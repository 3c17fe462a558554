import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'

/** How much slower than this machine the phone of a bench is. */
export const SLOWDOWN = 4

/** For a limit that is given for a phone at full speed. */
export const atFullSpeed = (limit: number): number => limit * SLOWDOWN

/** What a bench gets in every round: a new browser on a slow phone. */
export interface Round {
  page: Page
  sandbox: Sandbox
  /** Opens an address and answers the milliseconds until an element shows. */
  load: (address: string, selector: string) => Promise<number>
  /** Taps a button and answers the milliseconds until the frame that shows one more of a class. */
  tap: (name: string, className: string) => Promise<number>
}

export interface Bench {
  name: string
  /** Milliseconds unless given. */
  unit?: string
  /** What it must reach. */
  limit?: number
  run: (round: Round) => Promise<number>
}
