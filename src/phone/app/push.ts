import { asRecord, asText, parseJson } from '@/kit/data'
import { push, type PushMessage } from '@/kit/devices'
import { interrupt } from '@/phone/core/interruptions'
import { open, switchTab, VEHICLE_TAB } from '@/phone/core/routes'

/** Messages that arrive while the app runs show as notifications; a tap leads to what they are about. */
export function handlePushes(): void {
  push.on('receive', push.notify)
  push.on('click', (message) => void (interrupt() && openMessage(message)))
}

function openMessage({ payload }: PushMessage): Promise<unknown> {
  const { bizType, bizId } = asRecord(typeof payload === 'string' ? parseJson(payload) : payload)
  if (bizType !== 'MSG_CENTER') return switchTab(VEHICLE_TAB)
  const msgId = asText(bizId)
  if (!msgId) return open('/pages/home/userPage/messageCenter')
  return open('/pages/home/userPage/messageDetail', {
    query: { msgId },
    messages: { transmitData1: { msgId } },
  })
}
