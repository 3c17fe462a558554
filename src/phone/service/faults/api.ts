/*
 * Searches the back-end's fault codes page by page, sending the query as a form and reading the
 * rows into typed records.
 */
import { record, text } from '@/kit/fields'
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'

export type FaultCodeRecord = ReturnType<typeof readFaultCode>
/**
 * `FaultCodeRecord` is derived from this reader, so a field added here also appears in the type.
 */
const readFaultCode = record({
  id: text,
  pCode: text,
  desccn: text,
  faultlevelStr: text,
  /** The unit that reports the fault. */
  faultsrcidStr: text,
})

export function searchFaultCodes(query: {
  searchText: string
  pageNum: number
  pageSize: number
}): Promise<PageOfRows<FaultCodeRecord>> {
  return requestQuietly('POST_FORM', BaseUrl.listForKoRun, query).then(pageOf(readFaultCode))
}
