import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { readRegeocode, regeo } from '@/phone/core/mapService'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type AlarmMessage, readAlarm } from './model'

const HISTORY_SECONDS = 131_104_000

/** `endTime` is in Unix seconds. */
export function getAlarms(query: {
  endTime: number
  pageNum: number
  pageSize: number
}): Promise<PageOfRows<AlarmMessage>> {
  return requestQuietly('POST_FORM', BaseUrl.getAlarmHisListForAPP, {
    ...query,
    startTime: query.endTime - HISTORY_SECONDS,
    alarmShowSetFrom: 'app',
  }).then(pageOf(readAlarm))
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
