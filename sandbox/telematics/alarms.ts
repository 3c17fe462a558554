/*
 * Serves the alarms of a rider's vehicles to the phone app: the history page by page, the unread
 * mark and the banners of the push service. All of it reads and changes the one `alarms` part of
 * the world, while `alarmRecord` gives an alarm the flat form that the history needs.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, type Situations } from '../frame'
import { page } from '../paging'
import { type Alarm, alarms } from '../world/alarms'
import { riders } from '../world/riders'
import { SECOND, timeText } from '../world/time'
import { town } from '../world/town/town'
import { shortName } from '../world/vehicleRecords'

/**
 * `kind` and `position` are spread into the record, so a field named below them wins over one of
 * the same name. `location` is undefined where the town knows no address.
 */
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
    // The request counts in seconds, so both limits are multiplied before they are compared with
    // an alarm's time. Without an end the limit stays Infinity and shuts out nothing. Alarms
    // exactly on a limit are included.
    const [from, until] = [asNumber(data.startTime) * SECOND, asNumber(data.endTime, Infinity) * SECOND]
    const rows = alarms(world).of(rider)
    const found = page(
      rows.filter(({ time }) => time >= from && time <= until),
      data,
    )
    // Records are made after paging, so addresses are looked up only for the alarms on this page.
    return { ...found, list: found.list.map(alarmRecord) }
  },
  'POST /openApi/user/getCurrentUserUnreadAlarmState': ({ rider, world }) => alarms(world).unread(rider),
  'POST /openApi/user/delCurrentUserUnreadAlarmState': ({ rider, world }) => alarms(world).markRead(rider),

  /** The push service. A phone shows one banner at a time, so it gets only the newest alarm. */
  'POST /sandbox/pushes/take': open(({ headers, world }) => {
    // The route is open, so the rider has to be found from the session token. An unknown session
    // gets an empty list with code 200, not a refusal.
    const rider = riders(world).bySession(asText(headers['x-auth-token']))
    const newest = rider ? alarms(world).takeUnpushed(rider).slice(-1) : []
    const messages = newest.map(({ id, kind, vehicle, position }) => ({
      title: kind.alarmName,
      content: [vehicle.nickName || shortName(vehicle.model), town().address(position)?.text]
        .filter(Boolean)
        .join(' · '),
      payload: { bizType: 'ALARM', bizId: id },
    }))
    return { code: 200, messages }
  }),
})

export const situations: Situations = {
  'no alarms': (world) => alarms(world).clear(),
}

export const examples: Examples = {
  'pages/baseInfo/carMessage/carMessage': [{}, { name: 'empty', situations: ['no alarms'] }],
  'pages/baseInfo/carMessage/alarmLocation': {
    from: 'pages/baseInfo/carMessage/carMessage',
    taps: ['alarms.showOnMap'],
  },
}
