import type { IncomingHttpHeaders } from 'node:http'
import type { DataRecord } from '@/kit/data'
import type { Rider } from './world/riders'
import type { World } from './world/world'

/** The request, as a handler gets it. */
export interface Call {
  method: string
  path: string
  query: Record<string, string>
  /** The deciphered fields from the query, the JSON body or the form. */
  data: DataRecord
  /** The parsed JSON body, for requests whose body isn't a record. */
  body: unknown
  files: File[]
  headers: IncomingHttpHeaders
  /** This server's origin, for addresses in responses. */
  origin: string
  rider: Rider | undefined
  world: World
  now: number
}

export interface RiderCall extends Call {
  rider: Rider
}

export type Answer = ((call: RiderCall) => unknown) | OpenAnswer

/** Needs no login. */
interface OpenAnswer {
  open: (call: Call) => unknown
}

/** "POST /openApi/alarm/list"; a path may end in "*". */
export type Answers = Record<`${'GET' | 'POST'} /${string}`, Answer>

/** Named states of the world that a test or the panel can switch on. */
export type Situations = Record<string, (world: World) => void>

export function answers(table: Answers): Answers {
  return table
}

/** Marks a handler as needing no login. */
export function open(answer: OpenAnswer['open']): OpenAnswer {
  return { open: answer }
}

/** An error that is sent in the envelope of the back-end that was called. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly data?: unknown,
  ) {
    super(message)
  }
}

export function refuse(code: number, message: string, data?: unknown): never {
  throw new Refusal(code, message, data)
}

/** A complete response, which is sent without an envelope. */
export class Reply {
  constructor(
    readonly body: unknown,
    readonly options: { status?: number; type?: string; headers?: Record<string, string> } = {},
  ) {}
}

/** Records go out as JSON; texts, bytes and streams as they are. */
export function reply(body: unknown, options?: Reply['options']): Reply {
  return new Reply(body, options)
}
