import dayjs from 'dayjs'
import { asText, type DataRecord } from '@/kit/data'
import { type Channel, open } from '@/kit/pages'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { getClientId, rowsOf } from '@/phone/core/http'
import { usePollingStore } from '@/phone/store/polling'
import { takeTurn } from './popupTurns'

const INTERVAL = 10 * 60_000

let timer: ReturnType<typeof setInterval> | undefined

export function startNoticeTimer(): void {
  clearNoticeTimer()
  timer = setInterval(queryNotice, INTERVAL)
}

function clearNoticeTimer(): void {
  clearInterval(timer)
}

const askAsPhone = (url: string, data: DataRecord) =>
  ask('POST', url, {
    clientId: getClientId(),
    notifationType: '2',
    notifationTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
    ...data,
  })

/** Shows the newest notice that this phone hasn't read. */
export async function queryNotice(): Promise<void> {
  if (!getClientId() || !usePollingStore().appShow) return
  const [notice] = await askAsPhone(BaseUrl.queryNoticeList, { pageNum: 1, pageSize: 1 }).then(
    rowsOf((row) => row),
    () => [],
  )
  if (!notice) return
  clearNoticeTimer()
  await takeTurn(() => openNoticePopup(notice))
  startNoticeTimer()
}

/** One that is left by the back key counts as unread and comes again. */
async function openNoticePopup(notice: DataRecord): Promise<Channel> {
  const popup = await open('/pages/popup/noticePopup', { messages: { setData: notice } })
  popup.once('readNotice', () => {
    askAsPhone(BaseUrl.readNotice, { newsId: asText(notice.id) }).catch(() => {})
  })
  return popup
}
