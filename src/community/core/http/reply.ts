import { asList, asNumber, asRecord, asRecords, asText, type DataRecord, isRecord } from '@/kit/data'
import type { Failure } from '@/kit/failure'
import { optionalNumber } from '@/kit/fields'
import type { Reply } from '@/kit/network'
import { t } from '@/kit/text'
import { siteWord } from '../siteWords'
import type { CommunityRequestOptions } from './request'

/** The back-end's response body. `msg` tells whether the request succeeded. */
export interface CommunityApiEnvelope extends DataRecord {
  code: number
  msg: string
  data: unknown
}

export interface CommunityHttpReply {
  statusCode: number
  data: CommunityApiEnvelope
  header: Record<string, string>
  /** The request as it was sent. */
  config: CommunityRequestOptions
  /** An earlier try of it had no answer. If that one arrived, this is a copy of what it was told then. */
  isRepeat?: boolean
}

/** The back-end couldn't be reached. The message can be shown to the user. */
export interface CommunityHttpFailure extends Failure {
  statusCode?: number
}

/** Throws a `CommunityHttpFailure` if the status isn't 200 or the body isn't the back-end's envelope. */
export function readReply(
  { status, data, headers = {} }: Pick<Reply, 'status' | 'data'> & Partial<Reply>,
  config: CommunityRequestOptions,
): CommunityHttpReply {
  const envelope = readEnvelope(data)
  if (status !== 200 || !envelope) {
    throw {
      code: status,
      statusCode: status,
      message: t('failure.network'),
      isUnanswered: true,
    } satisfies CommunityHttpFailure
  }
  return { statusCode: status, data: envelope, header: headers, config }
}

/** Returns undefined if the body isn't an envelope, such as a proxy's error page. */
export function readEnvelope(body: unknown): CommunityApiEnvelope | undefined {
  if (!isRecord(body) || (body.msg === undefined && body.code === undefined)) return undefined
  return { ...body, code: asNumber(body.code), msg: asText(body.msg), data: body.data }
}

export function isAccepted({ msg, code }: CommunityApiEnvelope): boolean {
  return msg ? msg === 'ok' : code === 200
}

/** The response's message for the user, from `data.info`, `data` or `info`. Recognise one by `siteWord` of its text. */
function failText({ data, info }: Pick<CommunityApiEnvelope, 'data'> & { info?: unknown }): string {
  return siteWord([asRecord(data).info, data, info].find((text) => typeof text === 'string' && text !== ''))
}

/** The back-end refused the request. Pages show the message with `showFailure`. */
export class Refused extends Error implements Failure {
  override name = 'Refused'
  readonly code: number
  /** Further fields of the refusal: `need_login`, `is_ai`, `word`, `error_code` … */
  readonly details: DataRecord

  constructor(readonly reply: CommunityHttpReply) {
    // Some refusals come without a text, and many callers show the message as it is.
    super(failText(reply.data) || t('failure.network'))
    this.code = reply.data.code
    this.details = asRecord(reply.data.data)
  }
}

/** Whether a request was refused because nobody is logged in, or the session has expired. */
export function needsLogin(reason: unknown): boolean {
  return reason instanceof Refused && Boolean(Number(reason.details.need_login))
}

export interface Page<Row> {
  rows: Row[]
  /** Undefined where the back-end doesn't count them. */
  total?: number
}

// The operations in `api/` turn a response into records with one of the readers below. Each throws `Refused` if the
// back-end refuses.

function contentOf(reply: CommunityHttpReply): unknown {
  if (!isAccepted(reply.data)) throw new Refused(reply)
  return reply.data.data
}

export function dataOf<T>(read: (data: DataRecord) => T): (reply: CommunityHttpReply) => T {
  return (reply) => read(asRecord(contentOf(reply)))
}

/** A list is either the content itself or its `list` or `data` field. */
function listOf(reply: CommunityHttpReply): unknown {
  const content = contentOf(reply)
  const { list, data } = asRecord(content)
  return Array.isArray(content) ? content : (list ?? data)
}

export function rowsOf<T>(read: (row: DataRecord) => T): (reply: CommunityHttpReply) => T[] {
  return (reply) => asRecords(listOf(reply)).map(read)
}

/** For a list whose entries may be plain texts. */
export function entriesOf<T>(read: (entry: unknown) => T): (reply: CommunityHttpReply) => T[] {
  return (reply) => asList(listOf(reply)).map(read)
}

/** Reads a page of rows and the total count, if one came. */
export function pageOf<T>(read: (row: DataRecord) => T): (reply: CommunityHttpReply) => Page<T> {
  return (reply) => {
    const rows = rowsOf(read)(reply)
    const { totalCount, count } = asRecord(reply.data.data)
    return { rows, total: optionalNumber(totalCount ?? count ?? reply.data.count) }
  }
}

/** For what a page can't do without, such as a price: an answer without data then counts as a failure. */
export function required<T>(read: (reply: CommunityHttpReply) => T): (reply: CommunityHttpReply) => T {
  return (reply) => {
    const content = contentOf(reply)
    if (!isRecord(content) && !Array.isArray(content)) {
      throw { code: reply.data.code, message: t('failure.network') } satisfies CommunityHttpFailure
    }
    return read(reply)
  }
}

/** For operations without a result: returns the success message, or "". */
export function infoOf(reply: CommunityHttpReply): string {
  contentOf(reply)
  return failText(reply.data)
}
