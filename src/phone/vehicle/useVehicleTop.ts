/*
 * Composes the header, the state line and the picture's stage from the icons, the newest alarm and
 * the live data. The situation comes from the caller and decides between demo and real values.
 * Everything is computed, so a change in a store or in the network reaches the view by itself.
 */
import { storeToRefs } from 'pinia'
import { computed, onScopeDispose, type Ref, ref } from 'vue'
import { networkStatus, onNetworkChange } from '@/kit/network'
import { t } from '@/kit/text'
import { useLiveDataStore } from '@/phone/store/liveData'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { useAge } from '@/phone/ui/useAge'
import { useNewestAlarm } from './useNewestAlarm'
import { hasVehicle, type Situation } from './useUserCar'
import { useVehicleIcons } from './useVehicleIcons'

/**
 * The keys are the values of lockIcon; the empty one stands for an expired service.
 */
const TONES = { lock: 'success', unlock: 'accent', '': 'plain' } as const
const DEMO_VOLTAGE = '12.6'

/** What the upper half of the tab tells at a glance. */
export function useVehicleTop(situation: Ref<Situation>) {
  const { carRealTimeData } = storeToRefs(useLiveDataStore())
  const { carName, carOil, carImgBase64, isWebServiceExpired } = useCarInfo()
  const { lteIcon, blueIcon, lockIcon } = useVehicleIcons()
  const { firstAlarmName, carMessageNum } = useNewestAlarm()
  const dataAge = useAge(() => carRealTimeData.value.gpsDataTimeTag)
  const isConnected = ref(networkStatus().isConnected)
  onScopeDispose(onNetworkChange((status) => (isConnected.value = status.isConnected)))

  const isDemo = computed(() => !hasVehicle(situation.value))

  const header = computed(() => ({
    name: carName.value,
    signal: lteIcon.value,
    blue: blueIcon.value,
    unread: carMessageNum.value,
  }))

  const age = computed(() => {
    if (isDemo.value) return t('vehicle.demo')
    // Without a data time there is no age to put into the text, so the line stays empty.
    if (isWebServiceExpired.value || !dataAge.value) return ''
    return t(isConnected.value ? 'vehicle.updated' : 'vehicle.offline', { age: dataAge.value })
  })
  const state = computed(() => ({
    state: t(lockIcon.value ? `vehicle.lock.${lockIcon.value}` : 'vehicle.expired'),
    tone: TONES[lockIcon.value],
    age: age.value,
    alarm: firstAlarmName.value,
  }))

  const stage = computed(() => {
    // While loading, not even the picture is given, so nothing of a vehicle shows before the
    // situation is settled.
    if (situation.value === 'loading') return { name: '' }
    const vehicle = { picture: carImgBase64.value, name: carName.value }
    // An expired service leaves out battery and oil altogether instead of giving old readings.
    if (isWebServiceExpired.value) return vehicle
    const { oilPercentageTag, batteryVoltageTag } = carRealTimeData.value
    const battery = isDemo.value ? DEMO_VOLTAGE : batteryVoltageTag
    return { ...vehicle, battery, oil: carOil.value, percentage: oilPercentageTag }
  })

  return { header, state, stage, dataAge, carMessageNum }
}
