import type { LoadPage } from '@/kit/lists'
import { readServiceTime } from '@/kit/serviceTime'
import { requestAlarms } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf } from '@/phone/core/http'
import { readRegeocode, regeo } from '@/phone/core/mapService'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type AlarmMessage, readAlarm } from './model'

/** Later pages are read up to the newest alarm that is there, so that new ones don't shift them. */
export const getAlarms: LoadPage<AlarmMessage> = (pageNum, pageSize, _, known) => {
  // Times come in whole seconds, so an alarm may be up to a second younger than it says.
  const ends = known().map(({ beginTime }) => readServiceTime(beginTime) / 1000 + 1)
  const dataNowTime = Math.max(0, ...ends)
  return requestAlarms({ endTime: dataNowTime, pageNum, pageSize }).then(pageOf(readAlarm))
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
