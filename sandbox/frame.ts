import type { IncomingHttpHeaders } from 'node:http'
import type { DataRecord } from '@/kit/data'
import type { Rider } from './world/riders'
import type { World } from './world/world'

/** What an answer learns about the request. */
export interface Call {
  method: string
  path: string
  query: Record<string, string>
  /** The fields sent, deciphered, wherever they stood: query, JSON or form. */
  data: DataRecord
  /** The JSON body as it came, for the few that aren't a record. */
  body: unknown
  files: File[]
  headers: IncomingHttpHeaders
  /** Where this server is reached, for addresses in answers. */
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

/** What a person or a test can switch on by name. */
export type Situations = Record<string, (world: World) => void>

export function answers(table: Answers): Answers {
  return table
}

/** An answer that needs no login. */
export function open(answer: OpenAnswer['open']): OpenAnswer {
  return { open: answer }
}

/** A refusal in the envelope of the back-end that was asked. */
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

/** A whole reply instead of an envelope's `data`. */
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
