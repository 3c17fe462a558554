import { asNumber, asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import type { Failure } from '@/kit/failure'
import { flag, optionalNumber, partialRecord } from '@/kit/fields'
import type { PageOfRows } from '@/kit/lists'

/** The back-end's response body. The map service adds fields of its own ("tips", "regeocode"). */
export interface ApiEnvelope extends DataRecord {
  code: number
  message: string
  data: unknown
  /** Perhaps a copy of the answer to an earlier try: what it tells may have changed since. */
  isRepeat?: boolean
}

/** What a request rejects with when there is no usable reply. */
export interface RequestFailure extends Failure {
  code: 300
  /** The technical cause, for logs. */
  errMsg?: string
}

export function requestFailure(message: string, errMsg?: string): RequestFailure {
  return { code: 300, message, errMsg }
}

/** The failure of a request that the back-end may have carried out. */
export function unanswered(message: string, errMsg?: string): RequestFailure {
  return { ...requestFailure(message, errMsg), isUnanswered: true }
}

export function readEnvelope(body: unknown): ApiEnvelope {
  const record = asRecord(body)
  return { ...record, code: asNumber(record.code), message: asText(record.message), data: record.data }
}

// An `api.ts` turns a response into records with one of these readers:
//
//     export const getAlarms = (page: PageQuery) =>
//       request({ url: BaseUrl.getAlarmHisListForAPP, method: 'POST_FORM', data: page }).then(pageOf(readAlarm))

export function dataOf<T>(read: (data: DataRecord) => T): (reply: ApiEnvelope) => T {
  return ({ data }) => read(asRecord(data))
}

/** Reads a list, which is either `data` itself or its `list` or `rows` field. */
export function rowsOf<T>(read: (row: DataRecord) => T): (reply: ApiEnvelope) => T[] {
  return ({ data }) => {
    const { list, rows } = asRecord(data)
    return asRecords(Array.isArray(data) ? data : (list ?? rows)).map(read)
  }
}

const readPaging = partialRecord({ total: optionalNumber, hasNextPage: flag })

export function pageOf<T>(read: (row: DataRecord) => T): (reply: ApiEnvelope) => PageOfRows<T> {
  return (reply) => {
    const { total, hasNextPage } = readPaging(reply.data)
    return { rows: rowsOf(read)(reply), total, hasNextPage }
  }
}
