import { computed, reactive, watch } from 'vue'
import { useRecord } from '@/kit/state'
import { useUnreadStore } from '@/phone/store/unread'
import { getNewestAlarmName } from './api'

/** The name of the newest alarm while there are unread ones. */
export function useNewestAlarm() {
  const unread = useUnreadStore()
  const name = useRecord(async () => (unread.messageNum > 0 ? getNewestAlarmName() : ''), { quiet: true })

  watch(() => unread.messageNum, name.reload, { immediate: true })

  return reactive({ firstAlarmName: computed(() => name.data ?? null) })
}
