import { computed, reactive } from 'vue'
import { offeredUpgrades } from '@/phone/core/vehicleRecords'
import { useUpgradesStore } from './upgrades'

/** Firmware upgrades of the current vehicle that still wait for the rider. */
export function useOta() {
  const upgrades = useUpgradesStore()
  return reactive({ otaData: computed(() => offeredUpgrades(upgrades.otaData, upgrades.otaExclude)) })
}
