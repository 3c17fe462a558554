/*
 * Holds the requests behind the message pages: message lists and single messages, the read mark,
 * help notices, outside pages and the vehicles for a renewal. Replies pass through reader
 * functions, so callers get typed records.
 */
import type { PageOfRows } from '@/kit/lists'
import { request } from '@/kit/network'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, pageOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type DocumentRecord, readDocument } from '@/phone/service'
import { getCars } from '@/phone/store/api'
import { type AppMessage, READ, readMessage } from './model'

const PAGE_TIMEOUT_MS = 10_000

export const queryMyMsgByPage = (pageNum: number, pageSize: number): Promise<PageOfRows<AppMessage>> =>
  requestQuietly('POST', BaseUrl.queryMyMsgByPage, { msgMainType: 'SYSTEM_NOTICE', pageNum, pageSize }).then(
    pageOf(readMessage),
  )

export const queryMsgById = (msgId: string): Promise<AppMessage> =>
  requestQuietly('POST', BaseUrl.queryMsgById, { msgId }).then(dataOf(readMessage))

/**
 * The reply isn't looked at. A rejection reaches the caller, and `useMessage` then leaves the
 * message unread without telling the user.
 */
export async function markRead(msgId: string): Promise<void> {
  await requestQuietly('POST', BaseUrl.updateStateByMsgId, { msgId, status: READ })
}

/** The text of an outside page, requested without the app's headers; "" when it can't be read. */
export const fetchHtml = (url: string): Promise<string> =>
  request({ url, timeout: PAGE_TIMEOUT_MS }).then(
    ({ status, data }) => (status === 200 && typeof data === 'string' ? data : ''),
    () => '',
  )

/**
 * Asks for the first page only, with up to 50 vehicles; `carToRenew` searches just these.
 */
export const getCarList = async () => (await getCars({ pageNum: 1, pageSize: 50 })).rows

export const getHelpNotices = (pageNum: number, pageSize: number): Promise<PageOfRows<DocumentRecord>> =>
  requestQuietly('POST', BaseUrl.getDocumentsList, { pageNum, pageSize, catalogNos: 'APP_NOTICE_SET' }).then(
    pageOf(readDocument),
  )
