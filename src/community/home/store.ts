/*
 * Keeps the home page's adverts and their settings in refs that start out empty and are filled by
 * separate loading actions. Each action awaits its request before it assigns, so a failed one
 * leaves the earlier value in place. The opening advert can also be shown or hidden without
 * another request.
 */
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import {
  type AdGap,
  type AdSlot,
  getInfomationAdConfig,
  getOpenList,
  getRoutineAdList,
  getUniAdList,
  type OpeningAdvert,
} from '@/community/api/adverts'

interface TableOpen {
  msg: string
  data?: OpeningAdvert
  is_show: boolean
}

/** The home page's adverts, loaded at launch. */
export const useAdverts = defineStore('adverts', () => {
  const uniAdList = shallowRef<AdSlot[]>([])
  const RoutineAdList = shallowRef<AdSlot[]>([])
  const InfomationAdConfig = shallowRef<AdGap>({ min: 0, max: 0 })
  /** The advert that covers the first page until it is closed. */
  const tableOpenList = shallowRef<TableOpen>({ msg: '', is_show: false })

  async function getUniAd(): Promise<void> {
    // Both lists are assigned once both requests have succeeded; if either fails, neither list
    // changes.
    const [slots, routine] = await Promise.all([getUniAdList(), getRoutineAdList()])
    uniAdList.value = slots
    RoutineAdList.value = routine
  }

  async function getInfomationAd(): Promise<void> {
    InfomationAdConfig.value = await getInfomationAdConfig()
  }

  async function getTableOpenAdvStore(options: {
    is_first?: 1
    is_show: boolean
    platform: 'ios' | 'android'
  }): Promise<void> {
    const data = await getOpenList(options)
    tableOpenList.value = { msg: 'ok', data, is_show: options.is_show }
  }

  return {
    uniAdList,
    RoutineAdList,
    InfomationAdConfig,
    tableOpenList,
    openAdv: computed(() => tableOpenList.value.data),
    getUniAd,
    getInfomationAd,
    getTableOpenAdvStore,
    // The ref is shallow, so changing `is_show` inside the present object would notify nobody. A
    // new object has to replace it.
    editTableOpenList: (is_show: boolean) => void (tableOpenList.value = { ...tableOpenList.value, is_show }),
  }
})
