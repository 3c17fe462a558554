import { ref, watch } from 'vue'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { getNewestAlarmName } from './api'

/** The name of the newest alarm while there are unread ones. */
export function useNewestAlarm() {
  const { carMessageNum } = useCarInfo()
  const firstAlarmName = ref<string | null>(null)

  watch(
    carMessageNum,
    async (count) => {
      if (count <= 0) {
        firstAlarmName.value = ''
        return
      }
      const name = await getNewestAlarmName().catch(() => firstAlarmName.value)
      if (count === carMessageNum.value) firstAlarmName.value = name ?? null
    },
    { immediate: true },
  )

  return { firstAlarmName, carMessageNum }
}
