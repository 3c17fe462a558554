/*
 * Merges the vehicle, live data, picture and unread stores into one reactive object for the pages.
 * Nothing is fetched or stored here: each value follows its store, and fallbacks cover a missing
 * vehicle, picture or position.
 */
import { storeToRefs } from 'pinia'
import { computed, reactive } from 'vue'
import { t } from '@/kit/text'
import { CAR_MODEL } from '@/phone/core/carPicture'
import { isServiceExpired } from '@/phone/core/vehicleRecords'
import { useLiveDataStore } from './liveData'
import { usePicturesStore } from './pictures'
import { useUnreadStore } from './unread'
import { useVehicleStore } from './vehicle'

const PLACEHOLDER_ASPECT_RATIO = 540 / 294
const DEFAULT_ASPECT_RATIO = 16 / 9

/** What the pages show of the current vehicle. */
export function useCarInfo() {
  const liveData = useLiveDataStore()
  const pictures = usePicturesStore()
  const unread = useUnreadStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo, carModalConfig, carDetailInfo } = storeToRefs(vehicle)
  const { carRealTimeData } = storeToRefs(liveData)

  const isWebServiceExpired = computed(() => isServiceExpired(carDetailInfo.value))

  const carName = computed(() => {
    // Without a vehicle, a failed look-up shows "--", while a pending or finished one shows the
    // demo vehicle's name.
    if (!carBaseInfo.value.carVin) return vehicle.lookupStatus === 'failed' ? '--' : t('app.demoMoto')
    const { carModelName } = carRealTimeData.value
    return carBaseInfo.value.nickName || (carModelName ? t('common.my') + carModelName : '--')
  })

  /** The fuel gauge's lit bars (`val`) and total bars (`max`). */
  const carOil = computed(() => {
    if (!carBaseInfo.value.carVin) return { val: 5, max: 6 }
    const { selfFuelGridNumberStr = 0, totalGridNumTag = 6 } = carRealTimeData.value
    // An expired service shows 6 lit bars whatever was reported, so 3 of 8 becomes 6 of 8.
    // Otherwise fractions are cut off: 3.7 lights 3 bars.
    return {
      val: isWebServiceExpired.value ? 6 : Math.trunc(selfFuelGridNumberStr),
      max: Math.trunc(totalGridNumTag),
    }
  })

  // Without a picture the ratio is about 1.84. With one whose width or ratio is still 0 or unset,
  // it is 16 / 9.
  const carImgWhRatio = computed(() => {
    if (!pictures.currentCarImg) return PLACEHOLDER_ASPECT_RATIO
    return (pictures.currentCarImgInfo.width && pictures.currentCarImgInfo.ratio) || DEFAULT_ASPECT_RATIO
  })

  /** In gcj02; null while it isn't known. */
  const carLocation = computed(() => {
    // A missing coordinate counts as 0, and both must be above 0 for a position to be known.
    const { lgTag: lng = 0, ltTag: lat = 0 } = carRealTimeData.value
    return lng > 0 && lat > 0 ? { lng, lat } : null
  })

  // `reactive` unwraps the refs, so pages read `car.carOil` without `.value`. Destructuring the
  // result would freeze plain values such as `carName`.
  return reactive({
    curCarBaseInfo: carBaseInfo,
    carModalConfig,
    carDetailInfo,
    carRealTimeData,
    isWebServiceExpired,
    webServiceEnabled: computed(() => carBaseInfo.value.webServiceEnabled),
    carName,
    carOil,
    carImg: computed(() => pictures.currentCarImg || CAR_MODEL),
    carImgBase64: computed(
      () => (pictures.currentCarImg && pictures.currentCarImgBase64) || pictures.currentCarImg || CAR_MODEL,
    ),
    carImgWhRatio,
    carLocation,
    carLocationLnglatStr: computed(() =>
      carLocation.value ? `${carLocation.value.lng},${carLocation.value.lat}` : '',
    ),
    carMessageNum: computed(() => unread.messageNum),
  })
}
