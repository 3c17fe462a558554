import type { PageOfRows } from '@/kit/lists'
import { requestAlarms } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { readRegeocode, regeo } from '@/phone/core/mapService'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type AlarmMessage, readAlarm } from './model'

/** `endTime` is in Unix seconds. */
export function getAlarms(
  endTime: number,
  pageNum: number,
  pageSize: number,
): Promise<PageOfRows<AlarmMessage>> {
  return requestAlarms({ endTime, pageNum, pageSize }).then(pageOf(readAlarm))
}

export async function markAlarmsRead(): Promise<void> {
  await requestQuietly('POST', BaseUrl.deleteUnreadAlarmState)
}

/** "" when the map service knows none or can't be reached. */
export function getAddress({ lng, lat }: AlarmMessage): Promise<string> {
  return regeo({ location: `${lng},${lat}` }).then(
    ({ data }) => readRegeocode(data).formatted_address,
    () => '',
  )
}
