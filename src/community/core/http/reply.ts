import { asNumber, asRecord, asRecords, asText, type DataRecord, isRecord } from '@/kit/data'
import type { Failure } from '@/kit/failure'
import type { Reply } from '@/kit/network'
import { t } from '@/kit/text'
import type { CommunityRequestOptions } from './request'

/** The back-end's answer. `msg` tells whether it did what was asked. */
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
}

/** There is no answer from the back-end. The message is for people. */
export interface CommunityHttpFailure extends Failure {
  statusCode?: number
}

/** Throws a `CommunityHttpFailure` when something else than the back-end has answered. */
export function readReply(
  { status, data, headers = {} }: Pick<Reply, 'status' | 'data'> & Partial<Reply>,
  config: CommunityRequestOptions,
): CommunityHttpReply {
  const envelope = readEnvelope(data)
  if (status !== 200 || !envelope) {
    throw { code: status, statusCode: status, message: t('failure.network') } satisfies CommunityHttpFailure
  }
  return { statusCode: status, data: envelope, header: headers, config }
}

/** Undefined when the answer comes from something else than the back-end. */
export function readEnvelope(body: unknown): CommunityApiEnvelope | undefined {
  if (!isRecord(body) || (body.msg === undefined && body.code === undefined)) return undefined
  return { ...body, code: asNumber(body.code), msg: asText(body.msg), data: body.data }
}

export function isAccepted({ msg, code }: CommunityApiEnvelope): boolean {
  return msg ? msg === 'ok' : code === 200
}

/** The text to show for an answer: it lies in `data.info`, in `data` or in `info`. */
export function failText({ data, info }: Pick<CommunityApiEnvelope, 'data'> & { info?: unknown }): string {
  return (
    [asRecord(data).info, data, info].find((text) => typeof text === 'string' && text !== '')?.toString() ??
    ''
  )
}

/** The back-end won't do what was asked. The message is for people; pages show it with `showFailure`. */
export class Refused extends Error implements Failure {
  override name = 'Refused'
  readonly code: number
  /** What else it says: `need_login`, `is_ai`, `word`, `error_code` … */
  readonly details: DataRecord

  constructor(readonly reply: CommunityHttpReply) {
    super(failText(reply.data))
    this.code = reply.data.code
    this.details = asRecord(reply.data.data)
  }
}

export interface Page<Row> {
  rows: Row[]
  total: number
}

// The operations in `api/` turn a reply into their own records with one of these. All reject with `Refused` when
// the back-end refuses.

function contentOf(reply: CommunityHttpReply): unknown {
  if (!isAccepted(reply.data)) throw new Refused(reply)
  return reply.data.data
}

export function dataOf<T>(read: (data: DataRecord) => T): (reply: CommunityHttpReply) => T {
  return (reply) => read(asRecord(contentOf(reply)))
}

/** Rows lie in the content itself, or in its `list` or `data`. */
export function rowsOf<T>(read: (row: DataRecord) => T): (reply: CommunityHttpReply) => T[] {
  return (reply) => {
    const content = contentOf(reply)
    const { list, data } = asRecord(content)
    return asRecords(Array.isArray(content) ? content : (list ?? data)).map(read)
  }
}

/** A page of rows, and how many there are in all. */
export function pageOf<T>(read: (row: DataRecord) => T): (reply: CommunityHttpReply) => Page<T> {
  return (reply) => {
    const rows = rowsOf(read)(reply)
    const { totalCount, count } = asRecord(reply.data.data)
    return { rows, total: asNumber(totalCount ?? count ?? reply.data.count, rows.length) }
  }
}

/** For operations that only do something: the text to show afterwards, or "". */
export function infoOf(reply: CommunityHttpReply): string {
  contentOf(reply)
  return failText(reply.data)
}
