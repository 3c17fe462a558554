/*
 * Loads the message that a page was opened for, marks it as read and offers its two follow-ups, a
 * renewal and an instrument upgrade. The message comes whole from the list, or by an id from a
 * push or the page's address. Both channel events store what they bring and then restart the
 * record, whose loader reads it.
 */
import { bus } from '@/kit/bus'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { onLoad, useChannel, usePage, whileHere } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { webAddress } from '@/kit/webAddress'
import { open } from '@/phone/core/routes'
import { getCarDetailInfo } from '@/phone/store/api'
import { carUuidPayload } from '@/phone/store/handOver'
import { useUnreadStore } from '@/phone/store/unread'
import { RENEWAL_PAGE } from '@/phone/ui/vehicle/guards'
import { fetchHtml, getCarList, markRead, queryMsgById } from './api'
import { type AppMessage, carToRenew } from './model'

declare module '@/kit/bus' {
  interface BusEvents {
    messageRead: [msgId: string]
  }
}

/** The message that the page was opened for, with the text of its web page. Null: there is no such message. */
export function useMessage() {
  const unread = useUnreadStore()
  const channel = useChannel<'/pages/home/userPage/messageDetail'>()
  let { msgId = '' } = usePage().query
  let handedOver: AppMessage | undefined

  const message = useRecord(async () => {
    // A message handed over whole wins over an id and saves the request.
    const item = handedOver ?? (msgId ? await queryMsgById(msgId) : undefined)
    // A reply with neither id nor title counts as no message, which `null` tells apart from not
    // loaded yet.
    if (!item || !(item.msgId || item.msgTitle)) return null
    // If this fails, the message just stays unread.
    if (item.msgId)
      markRead(item.msgId)
        .then(() => {
          // Runs only after the service has taken the mark, and isn't awaited, so the text doesn't
          // wait for it.
          bus.emit('messageRead', item.msgId)
          return unread.getMessageCenterMsg()
        })
        .catch(() => {})
    const msgUrl = (item.msgUrl && webAddress(item.msgUrl)) ?? ''
    return { ...item, msgUrl, msgHtml: msgUrl && (await fetchHtml(msgUrl)) }
  })

  channel.on('transmitData', (item) => {
    handedOver = item
    void message.restart()
  })
  channel.on('transmitData1', (pushed) => {
    msgId = pushed.msgId
    void message.restart()
  })
  // Loads by the address's id unless an event has already started or finished a load; `null`
  // counts as finished too.
  onLoad(() => message.isLoading || message.data !== undefined || message.reload())

  const toRenew = useAction(async (item: AppMessage) => {
    showLoading(t('app.loading'), { mask: true })
    // The loading sign goes away whether the search succeeds or fails.
    const getCarUuid = await whileHere(findVehicle(item)).finally(hideLoading)
    if (getCarUuid) await open(RENEWAL_PAGE, { messages: { getCarUuid } })
    else toast(t('app.messageDetail.tip.bind'))
  })

  const openUpgrade = useAction((downloadUrl: string) =>
    open('/pages/instrumentUpgrade/instrumentUpgrade', {
      query: { downloadUrl, msgId: message.data?.msgId },
    }),
  )

  return { message, toRenew, openUpgrade }
}

async function findVehicle(item: AppMessage) {
  const car = carToRenew(item, await getCarList())
  return car && carUuidPayload(car, await getCarDetailInfo(car.carUuid), {})
}
