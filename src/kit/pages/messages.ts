/** Message name -> the values that it carries. */
export type AnyMessages = Record<string, unknown[]>

/**
 * Route -> the messages that the page `receives` from its opener and `sends` back. A feature declares its own:
 *
 *     declare module '@/kit/pages/messages' {
 *       interface PageChannels {
 *         '/pages/trip': { receives: { show: [trip: Trip] }; sends: { deleted: [id: string] } }
 *       }
 *     }
 */
export interface PageChannels {}

/** Messages that every page may receive, for an opener that hands the same record to many pages. */
export interface CommonMessages {}

type NoMessages = Record<never, never>

/** Distributes over a union of routes. A route that is only known at run time has untyped messages. */
type Declared<Route, Direction extends 'receives' | 'sends'> = string extends Route
  ? AnyMessages
  : Route extends keyof PageChannels
    ? PageChannels[Route] extends Record<Direction, infer Messages>
      ? Messages
      : NoMessages
    : NoMessages

export type ReceivedBy<Route> = Declared<Route, 'receives'> & CommonMessages

/** The kit sends `closed` when the page ends, even if its code never loaded. */
export type SentBy<Route> = Declared<Route, 'sends'> & { closed: [] }

type ValuesOf<Messages, Name extends keyof Messages> = Extract<Messages[Name], unknown[]>

/** One value for each message, as `open` takes them. */
export type FirstMessages<Messages> = { [Name in keyof Messages]?: ValuesOf<Messages, Name>[0] }

/** One end of the channel between a page and its opener. Records are copied; a message waits for its listener. */
export interface Channel<Out = AnyMessages, In = AnyMessages> {
  emit<Name extends keyof Out & string>(name: Name, ...values: ValuesOf<Out, Name>): void
  on<Name extends keyof In & string>(name: Name, handler: (...values: ValuesOf<In, Name>) => void): () => void
  once<Name extends keyof In & string>(
    name: Name,
    handler: (...values: ValuesOf<In, Name>) => void,
  ): () => void
  off<Name extends keyof In & string>(name: Name, handler?: (...values: ValuesOf<In, Name>) => void): void
}

/** The opener's end of the channel to the page with this route. */
export type OpenerChannel<Route> = Channel<ReceivedBy<Route>, SentBy<Route>>

/** That page's own end. */
export type PageChannel<Route> = Channel<SentBy<Route>, ReceivedBy<Route>>
