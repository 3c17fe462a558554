import { computed, markRaw, reactive, watch } from 'vue'
import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { queryEjectionList, queryHistoryTrackDetail } from '../api'
import type { TripHandOver } from '../model'
import { ALARM_KINDS, type AlarmPoint } from './alarms'
import { traceOf } from './trace'

/** A trip's track and its driving events, which load side by side. */
export function useTrack({ fenceData: trip, carVin = '', terminalId = '' }: TripHandOver) {
  const track = useRecord(async () => {
    const points = await queryHistoryTrackDetail(carVin, trip)
    // Reading a long track, tracing it and drawing it are separate tasks, so that touches get through between them.
    await delay(0)
    const trace = traceOf(points)
    await delay(0)
    // Watching thousands of points that never change would only cost time.
    return markRaw({ points, trace })
  })

  // Only on the trip's page: above a list of trips, the notice would be about that.
  watch(
    () => track.data,
    (data) => data && !data.points.length && toast({ text: t('app.appTip55'), duration: 2000 }),
  )

  const alarms = useRecord(async (): Promise<AlarmPoint[]> => {
    const lists = ALARM_KINDS.map(async ({ kind, name, icon }) => {
      const { rows } = await queryEjectionList(terminalId, kind, [trip.beginTimeStr, trip.endTimeStr])
      return rows.map(({ id, lng, lat }) => ({ id: kind + id, lng, lat, name, icon }))
    })
    return (await Promise.all(lists)).flat()
  })

  return reactive({
    points: computed(() => track.data?.points),
    trace: computed(() => track.data?.trace),
    alarms: computed(() => alarms.data ?? []),
    isLoading: computed(() => track.isLoading),
    failure: computed(() => track.failure),
    reload: () => Promise.all([track.reload(), alarms.reload()]),
  })
}
