/*
 * Turns the stores' raw data into what the view shows, through the pure helpers of the model. The
 * situation is worked out first and decides whether the demo's values apply; after that an expired
 * service blanks what would come from live data. Login and network state are held in refs of their
 * own, which a show and a network change update.
 */
import { computed, onScopeDispose, reactive, ref } from 'vue'
import { bluetoothState, supports } from '@/kit/devices'
import { networkStatus, onNetworkChange } from '@/kit/network'
import { onShow } from '@/kit/pages'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { useLiveDataStore } from '@/phone/store/liveData'
import { usePicturesStore } from '@/phone/store/pictures'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useAge } from '@/phone/ui/page/useAge'
import {
  DEMO_ICONS,
  freshnessText,
  fuelOf,
  NO_ICONS,
  reportsFuel,
  showsDemo,
  situationOf,
  type StatusIcons,
  statusIcons,
} from './model'

const DEMO_VOLTAGE = '12.6'

/** The vehicle's state at a glance, or the demo vehicle's. What is unknown is undefined. */
export function useVehicleStatus() {
  const vehicle = useVehicleStore()
  const liveData = useLiveDataStore()
  const pictures = usePicturesStore()
  const car = useCarInfo()
  const age = useAge(() => liveData.carRealTimeData.gpsDataTimeTag)
  const isLoggedIn = ref(UserUtil.isLogin())
  const isOnline = ref(networkStatus().isConnected)

  // Live data is no longer awaited once the vehicle is unreachable or the service has expired, as
  // the tab might otherwise stay in loading.
  const situation = computed(() =>
    situationOf({
      isLoggedIn: isLoggedIn.value,
      hasVehicle: Boolean(vehicle.carBaseInfo.carVin),
      lookupStatus: vehicle.lookupStatus,
      isAwaitingLiveData: !liveData.hasLiveData && !liveData.isUnreachable && !car.isWebServiceExpired,
    }),
  )
  const isDemo = computed(() => showsDemo(situation.value))

  const icons = computed(() => {
    const known = readIcons()
    // A platform without key support loses the Bluetooth icon in every case, the demo included.
    return supports.key ? known : { ...known, blueIcon: '' as const }
  })

  function readIcons(): StatusIcons {
    // The demo is checked before the expiry, so its icons show whatever the service's state is.
    if (isDemo.value) return DEMO_ICONS
    if (car.isWebServiceExpired) return NO_ICONS
    return statusIcons(liveData.carRealTimeData, vehicle.carModalConfig, bluetoothState)
  }

  const freshness = computed(() => {
    if (isDemo.value) return t('vehicle.demo')
    if (car.isWebServiceExpired) return ''
    // A failed lookup reads like an unreachable vehicle, although the live data itself may have
    // reported no problem.
    const isUnreachable = liveData.isUnreachable || situation.value === 'failed'
    return freshnessText({ age: age.value, isOnline: isOnline.value, isUnreachable })
  })

  const picture = computed(() => {
    // Showing the URL while the local copy is being made would download the picture twice.
    const isBeingCopied = pictures.currentCarImg && !pictures.currentCarImgNative
    return isBeingCopied || situation.value === 'loading' ? undefined : car.carImgBase64
  })

  const fuel = computed(() => {
    if (isDemo.value) return fuelOf(car.carOil)
    const live = liveData.carRealTimeData
    // Without a fuel reading or a running service the result is undefined, which the view can tell
    // from an empty tank.
    return reportsFuel(live) && !car.isWebServiceExpired
      ? fuelOf(car.carOil, live.oilPercentageTag)
      : undefined
  })

  const voltage = computed(() => {
    if (isDemo.value) return DEMO_VOLTAGE
    return car.isWebServiceExpired ? undefined : liveData.carRealTimeData.batteryVoltageTag
  })

  onShow(() => (isLoggedIn.value = UserUtil.isLogin()))
  // onNetworkChange subscribes at once and returns the function that unsubscribes, which runs when
  // the scope ends.
  onScopeDispose(onNetworkChange(({ isConnected }) => (isOnline.value = isConnected)))

  return reactive({ situation, icons, age, freshness, picture, fuel, voltage })
}
