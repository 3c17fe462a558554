import dayjs from 'dayjs'
import { record, text } from '@/kit/fields'
import { serviceClock } from '@/kit/serviceTime'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'

/** The `status` of a message that has been read. */
export const READ = '1'

export type AppMessage = ReturnType<typeof readMessage>
export const readMessage = record({
  msgId: text,
  msgTitle: text,
  /** Comes as milliseconds, or as a Chinese time. */
  msgTime: (value) => (typeof value === 'number' ? serviceClock(value) : text(value)),
  msgMainType: text,
  msgMainTypeStr: text,
  /** HTML, for a message without a page of its own at `msgUrl`. */
  msgContent: text,
  msgUrl: text,
  status: text,
  exInfo: record({ carUuid: text }),
})

export const isAboutService = ({ msgMainType }: AppMessage): boolean => msgMainType === 'SERVICE_OF_VEHICLE'

export function fullTime({ msgTime }: AppMessage, format = 'YYYY-MM-DD HH:mm:ss'): string {
  return dayjs(msgTime).isValid() ? dayjs(msgTime).format(format) : ''
}

/** The time of day for a message of today, otherwise its date. */
export function listTime(message: AppMessage, now = serviceClock()): string {
  return fullTime(message, dayjs(message.msgTime).isSame(now, 'day') ? 'HH:mm:ss' : 'YYYY-MM-DD')
}

/** The vehicle that the message names, otherwise the one in use. */
export function carToRenew({ exInfo }: AppMessage, cars: CarBaseInfo[]): CarBaseInfo | undefined {
  return (
    cars.find(({ carUuid }) => carUuid === exInfo.carUuid) ??
    cars.find(({ userCarUseState }) => userCarUseState === 1)
  )
}
