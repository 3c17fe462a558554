import { record, text } from '@/kit/fields'
import { request } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'

const asLabel = record({ code: text, ssid: text })

/** What is printed on the stand-in dash cam: its QR code's text and its hotspot's name. Empty without one. */
export async function readLabel(): Promise<ReturnType<typeof asLabel>> {
  const reply = WITH_STAND_INS ? await request({ url: '/sandbox/dashcam/label' }).catch(() => {}) : undefined
  return asLabel(reply?.data)
}
