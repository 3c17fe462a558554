import { t } from '@/kit/text'
import { handleNavigation } from '@/phone/core/mapApps'
import { getAddress } from './api'
import type { AlarmMessage } from './model'

/** Opens a map app. The alarm keeps its address, so that it is looked up only once. */
export async function navigateToAlarm(alarm: AlarmMessage): Promise<void> {
  alarm.address ||= await getAddress(alarm)
  await handleNavigation({ lat: alarm.lat, lng: alarm.lng, title: alarm.address || t('app.alarmLocation') })
}
