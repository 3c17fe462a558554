import { confirm, type DialogOptions } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'
import { t } from '@/kit/text'
import { readCurrentSsid } from '../connect/wifi'
import { useDvrStore } from '../store'

/**
 * Asks before a change on the camera that can't be undone. All cameras have the same address, so whichever one the
 * phone is on would carry it out: the question says so unless that is the known one.
 */
export async function confirmOnCamera(question: DialogOptions): Promise<boolean> {
  const { ssid } = useDvrStore()
  const current = await whileHere(readCurrentSsid())
  const content = [warningFor(current, ssid), question.content].filter(Boolean).join('\n\n')
  if (!(await confirm({ ...question, content }))) return false

  const now = await readCurrentSsid()
  if (now !== current && (current || now !== ssid)) throw new Error(t('dvr.wifi.changed'))
  return true
}

function warningFor(current: string, ssid: string): string {
  if (!current) return t('dvr.wifi.unreadable', { ssid: ssid || t('dvr.failure.anyHotspot') })
  if (!ssid) return t('dvr.currentWifi', { ssid: current })
  return current === ssid ? '' : t('dvr.wifi.another', { current, ssid })
}
