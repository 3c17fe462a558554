import { asNumber, asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import type { Failure } from '@/kit/failure'

/** The back-end's reply. The map service's own fields ("tips", "regeocode") stand beside these. */
export interface ApiEnvelope extends DataRecord {
  code: number
  message: string
  data: unknown
}

/** What a request rejects with when there is no usable reply. */
export interface RequestFailure extends Failure {
  code: 300
  /** The platform's own words, for logs. */
  errMsg?: string
}

export function requestFailure(message: string, errMsg?: string): RequestFailure {
  return { code: 300, message, errMsg }
}

export function readEnvelope(body: unknown): ApiEnvelope {
  const record = asRecord(body)
  return { ...record, code: asNumber(record.code), message: asText(record.message), data: record.data }
}

// Features turn a reply into their own records with one of these:
//
//     export const getAlarms = (page: PageQuery) =>
//       request({ url: BaseUrl.getAlarmHisListForAPP, method: 'POST_FORM', data: page }).then(pageOf(readAlarm))

export function dataOf<T>(read: (data: DataRecord) => T): (reply: ApiEnvelope) => T {
  return ({ data }) => read(asRecord(data))
}

/** Rows lie in `data` itself, in its `list` or in its `rows`. */
export function rowsOf<T>(read: (row: DataRecord) => T): (reply: ApiEnvelope) => T[] {
  return ({ data }) => {
    const { list, rows } = asRecord(data)
    return asRecords(Array.isArray(data) ? data : (list ?? rows)).map(read)
  }
}

export interface PageOfRows<T> {
  rows: T[]
  /** All rows there are, where the back-end counts them. */
  total?: number
  /** Whether more pages follow, where the back-end says so. */
  hasNextPage?: boolean
}

export function pageOf<T>(read: (row: DataRecord) => T): (reply: ApiEnvelope) => PageOfRows<T> {
  return (reply) => {
    const { total, hasNextPage } = asRecord(reply.data)
    return {
      rows: rowsOf(read)(reply),
      total: total === undefined ? undefined : asNumber(total),
      hasNextPage: hasNextPage === undefined ? undefined : hasNextPage === true,
    }
  }
}
