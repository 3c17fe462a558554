/*
 * Derives three icon values from the vehicle's settings, its live data and the Bluetooth link.
 * Without a carVin they are fixed at 5, 'on' and 'lock' for the demo; an expired service hides
 * them all.
 */
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { bluetoothState } from '@/kit/devices'
import { useLiveDataStore } from '@/phone/store/liveData'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'

/** What the icons at the top tell; "" hides one. */
export function useVehicleIcons() {
  const { carBaseInfo, carModalConfig } = storeToRefs(useVehicleStore())
  const { carRealTimeData } = storeToRefs(useLiveDataStore())
  const { isWebServiceExpired } = useCarInfo()
  const hasCar = computed(() => !!carBaseInfo.value.carVin)

  /** Bars of the vehicle's mobile signal, from 0 to 5. */
  const lteIcon = computed<number | ''>(() => {
    if (!hasCar.value) return 5
    // A signal of 0 stays 0, since ?? replaces only null and undefined.
    return isWebServiceExpired.value ? '' : (carRealTimeData.value.signalIntensityNumTag ?? '')
  })

  const blueIcon = computed<'on' | 'off' | ''>(() => {
    if (!hasCar.value) return 'on'
    const { bluetAutomaticSwitchLock, bluetFindCar } = carModalConfig.value
    if (isWebServiceExpired.value || !(bluetAutomaticSwitchLock || bluetFindCar)) return ''
    return bluetoothState.connectedState ? 'on' : 'off'
  })

  const lockIcon = computed<'lock' | 'unlock' | ''>(() => {
    if (!hasCar.value) return 'lock'
    if (isWebServiceExpired.value) return ''
    // While linked to a vehicle with the automatic lock, its report over Bluetooth takes
    // precedence over openStatusVal from the live data.
    const isHeard = carModalConfig.value.bluetAutomaticSwitchLock && bluetoothState.connectedState
    const isOpen = isHeard ? !bluetoothState.vehicleLockStatus : carRealTimeData.value.openStatusVal === 1
    return isOpen ? 'unlock' : 'lock'
  })

  return { lteIcon, blueIcon, lockIcon }
}
