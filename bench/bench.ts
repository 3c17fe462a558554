import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'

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
