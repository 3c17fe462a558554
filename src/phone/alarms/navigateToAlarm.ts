import { loadingHider, showLoading } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'
import { t } from '@/kit/text'
import { withTimeout } from '@/kit/timeout'
import { handleNavigation } from '@/phone/core/mapApps'
import { getAddress } from './api'
import type { AlarmMessage } from './model'

/** The address is only the destination's name, so the rider doesn't wait long for it. */
const ADDRESS_LIMIT_MS = 3000

/** For a page's `lastTap`. Opens a map app. The alarm keeps its address, so that it is looked up only once. */
export async function navigateToAlarm(alarm: AlarmMessage): Promise<() => unknown> {
  if (!alarm.address) {
    showLoading(t('app.loading'))
    const address = withTimeout(getAddress(alarm), ADDRESS_LIMIT_MS).catch(() => '')
    alarm.address = await whileHere(address).finally(loadingHider())
  }
  const { lat, lng, address } = alarm
  return () => handleNavigation({ lat, lng, title: address || t('app.alarmLocation') })
}
