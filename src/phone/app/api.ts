/*
 * Asks the back-end for the latest app version, the document catalogues, offers, notices and
 * simulated pushes. Raw answers pass through field readers, so callers get records of a known
 * shape. Notices take two calls: one fetches an unread notice, the other reports it as read with
 * the same client ID.
 */
import dayjs from 'dayjs'
import { asRecords, asText, parseJson } from '@/kit/data'
import type { PushMessage } from '@/kit/devices'
import { number, record, text } from '@/kit/fields'
import { serviceClock } from '@/kit/serviceTime'
import { WITH_STAND_INS } from '@/kit/standIns'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, getClientId, request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import type { AppVersion, Notice } from '@/phone/popups'
import { type Offer, readOffers } from '@/phone/ui/offers/offers'

const readVersion = record({ versionNo: text, versionDetail: text, updateType: number })

export const getLatestVersion = ({ showLoading = false } = {}): Promise<AppVersion> =>
  request({ url: BaseUrl.queryAppLatestSystemVersion, method: 'POST', showLoading }).then(dataOf(readVersion))

const readCatalogue = record({ catalogNo: text, uuid: text })
type Catalogue = ReturnType<typeof readCatalogue>

/**
 * Depth first, with each parent before its children: A with B and C, followed by D, gives A, B, C,
 * D. The recursion ends where `children` holds no records.
 */
const flatten = (tree: unknown): Catalogue[] =>
  asRecords(tree).flatMap((node) => [readCatalogue(node), ...flatten(node.children)])

/** The document catalogues of all levels, in one list. */
export const getCatalogues = (): Promise<Catalogue[]> =>
  requestQuietly('POST', BaseUrl.getCatalogTree).then(({ data }) => flatten(data))

/** The offers that the first document of a catalogue holds as JSON. */
export async function getOffers(catalogNo: string): Promise<Offer[]> {
  const page = { catalogNos: [catalogNo], pageNum: 1, pageSize: 1 }
  // Without a document there is no first row, and the default keeps `json` a string for the
  // parser.
  const [json = ''] = await requestQuietly('POST', BaseUrl.getDocumentsList, page).then(
    rowsOf(({ htmlContent }) => text(htmlContent)),
  )
  return readOffers(parseJson(json))
}

const readNotice = record({ id: text, title: text, htmlContent: text })

/**
 * A function rather than a constant, because the time must be that of each request. It comes from
 * the service clock, in whole seconds.
 */
const noticeFields = () => ({
  clientId: getClientId(),
  notifationType: '2',
  notifationTime: dayjs(serviceClock()).format('YYYY-MM-DD HH:mm:ss'),
})

/** The newest notice that this phone hasn't read. */
export async function getUnreadNotice(): Promise<Notice | undefined> {
  const page = { ...noticeFields(), pageNum: 1, pageSize: 1 }
  // At most one row is asked for; an empty list leaves `notice` undefined, which means that
  // nothing is unread.
  const [notice] = await requestQuietly('POST', BaseUrl.queryNoticeList, page).then(rowsOf(readNotice))
  return notice
}

export async function markNoticeRead(newsId: string): Promise<void> {
  await requestQuietly('POST', BaseUrl.readNotice, { ...noticeFields(), newsId })
}

/** The push messages that the stand-ins hold for this rider; each is handed out once. */
export async function takeSimulatedPushes(): Promise<PushMessage[]> {
  if (!WITH_STAND_INS) return []
  const { messages } = await requestQuietly('POST', '/sandbox/pushes/take')
  // The title and content are turned into text, while `payload` is passed on as it came.
  return asRecords(messages).map(({ title, content, payload }) => ({
    title: asText(title),
    content: asText(content),
    payload,
  }))
}
