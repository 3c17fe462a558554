import { computed } from 'vue'
import { offeredUpgrades } from '@/phone/core/vehicleRecords'
import { useHome } from './home'

/** Firmware upgrades of the current vehicle that still wait for the rider. */
export function useOta() {
  const home = useHome()
  return { otaData: computed(() => offeredUpgrades(home.otaData, home.otaExclude)) }
}
