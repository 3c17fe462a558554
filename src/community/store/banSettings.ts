import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { type ForbiddenSetting, getBanTimeAndReason } from '@/community/api/mutes'

/** The reasons and durations that a moderator can choose for a ban. */
export const useBanSettings = defineStore('banSettings', () => {
  const getForbiddenSetting = shallowRef<ForbiddenSetting>({ reason: [], time: [] })

  async function updateForbiddenSetting(): Promise<void> {
    getForbiddenSetting.value = await getBanTimeAndReason()
  }

  return { getForbiddenSetting, updateForbiddenSetting }
})
