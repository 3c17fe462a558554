/*
 * Fetches pages of help documents. `documentsAt` takes an address and returns the function that
 * queries it, so the exported functions share one query, request and reader.
 */
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type DocumentRecord, readDocument } from './model'

/**
 * Only the paging is required; the other fields narrow the search.
 */
interface DocumentQuery {
  catalogNos?: string
  catalogUuid?: string
  searchText?: string
  pageNum: number
  pageSize: number
}

const documentsAt =
  (url: string) =>
  (query: DocumentQuery): Promise<PageOfRows<DocumentRecord>> =>
    requestQuietly('POST', url, query).then(pageOf(readDocument))

/**
 * The address is read once, when this module loads.
 */
export const getDocumentsList = documentsAt(BaseUrl.getDocumentsList)
export const queryDocListUseMost = documentsAt(BaseUrl.queryDocListUseMost)
/** Finds fault codes as well as documents. */
export const queryDocOrFaultList = documentsAt(BaseUrl.queryDocOrFaultList)
