import type { Rider } from './world/riders'
import type { World } from './world/world'

/** What an example can draw on: the stand-ins' state, their address, and who is logged in. */
export interface Scene {
  world: World
  origin: string
  rider: Rider
}

type FromScene<T> = T | ((scene: Scene) => T)

/** How a page is opened. Everything is optional; a page without an example is opened bare. */
export interface Example {
  /** Tells several examples of one route apart. */
  name?: string
  query?: FromScene<Record<string, string | number>>
  /** What the opener sends on the page's channel, by event name. */
  messages?: FromScene<Record<string, unknown>>
  /** Items in the app's own storage before it starts. */
  storage?: FromScene<Record<string, unknown>>
  /** The phone number of who is logged in; the first rider by default. */
  account?: string
  /** Nobody is logged in. */
  guest?: boolean
  situations?: string[]
  /** Changes the stand-ins' state first: fills a cart, makes the rider a moderator. */
  prepare?: (scene: Scene) => void
  /** Opens this route instead, with the query and messages above. It leads to the page, by itself or by `taps`. */
  from?: string
  /** Text keys or texts of what is tapped, in order. */
  taps?: string[]
  /** The route that the page redirects to. */
  leadsTo?: string
  /** What the page shows on purpose, though it would count as a fault on any other page. */
  shows?: ('nothing' | 'loading' | 'failure' | 'code')[]
  /** Console errors that the page provokes on purpose. */
  expectedErrors?: RegExp[]
}

/** By route. A file of `telematics` exports them as `examples` for phone pages, one of `community` for its own. */
export type Examples = Record<string, Example | Example[]>
