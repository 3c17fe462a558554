import { asNumber } from '@/kit/data'
import { answers, type Situations } from '../frame'
import { page } from '../paging'
import { type Alarm, alarms } from '../world/alarms'
import { SECOND, timeText } from '../world/time'
import { town } from '../world/town/town'
import { shortName } from '../world/vehicleRecords'

function alarmRecord({ id, vehicle, kind, time, position }: Alarm) {
  return {
    id,
    ...kind,
    ...position,
    beginTime: timeText(time),
    beginTimeStr: timeText(time),
    location: town().address(position)?.text,
    carVin: vehicle.carVin,
    terminalId: vehicle.terminalId,
    nickName: vehicle.nickName,
    carModelName: shortName(vehicle.model),
  }
}

export default answers({
  'POST /openApi/alarm/getAlarmHisListForAPP'({ data, rider, world }) {
    const [from, until] = [asNumber(data.startTime) * SECOND, asNumber(data.endTime, Infinity) * SECOND]
    const rows = alarms(world).of(rider)
    const found = page(
      rows.filter(({ time }) => time >= from && time <= until),
      data,
    )
    return { ...found, list: found.list.map(alarmRecord) }
  },
  'POST /openApi/user/getCurrentUserUnreadAlarmState': ({ rider, world }) => alarms(world).unread(rider),
  'POST /openApi/user/delCurrentUserUnreadAlarmState': ({ rider, world }) => alarms(world).markRead(rider),
})

export const situations: Situations = {
  'no alarms': (world) => alarms(world).clear(),
}
