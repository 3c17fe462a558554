import { delay } from '@/kit/delay'
import { hasOpenLayer } from '@/kit/pages'
import { getClientId } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import type { Notice } from '@/phone/popups'
import { usePollingStore } from '@/phone/store/polling'
import { getUnreadNotice, markNoticeRead } from './api'
import { loadPopup, type Popup, takeTurn } from './popupTurns'

const NOTICE_POPUP = '/pages/popup/noticePopup'
const INTERVAL_MS = 10 * 60_000
const RETRY_DELAY_MS = 1000

let timer: ReturnType<typeof setInterval> | undefined

export function startNoticeTimer(): void {
  clearNoticeTimer()
  timer = setInterval(queryNotice, INTERVAL_MS)
}

function clearNoticeTimer(): void {
  clearInterval(timer)
}

/** Shows the newest notice that this phone hasn't read. */
export async function queryNotice(): Promise<void> {
  if (!getClientId() || !usePollingStore().appShow) return
  const notice = await getUnreadNotice().catch(() => undefined)
  if (!notice || !(await loadPopup(NOTICE_POPUP))) return
  clearNoticeTimer()
  await takeTurn(() => openNoticePopup(notice)).finally(startNoticeTimer)
}

/** A notice that is left with the back key stays unread and is shown again. */
async function openNoticePopup(notice: Notice): Promise<Popup> {
  // It would cover what the rider has open, such as the offer of a new ride report.
  while (hasOpenLayer()) await delay(RETRY_DELAY_MS)
  const popup = await open(NOTICE_POPUP, { messages: { setData: notice } })
  popup.once('readNotice', () => {
    markNoticeRead(notice.id).catch(() => {})
  })
  return popup
}
