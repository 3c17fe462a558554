import { storeToRefs } from 'pinia'
import { computed, reactive } from 'vue'
import { asFlag, asRecord } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { CAR_MODEL } from '@/phone/core/carPicture'
import { UserUtil } from '@/phone/core/http'
import { openPagePopup } from '@/phone/core/pagePopup'
import { open, type SubRoute } from '@/phone/core/routes'
import { isServiceExpired } from '@/phone/core/vehicleRecords'
import { carUuidPayload, carVinPayload } from './handOver'
import { useLiveDataStore } from './liveData'
import { usePicturesStore } from './pictures'
import { useUnreadStore } from './unread'
import { useVehicleStore } from './vehicle'

export const RENEWAL_PAGE = '/pages/baseInfo/smartService/smartService'

const PLACEHOLDER_ASPECT_RATIO = 540 / 294
const DEFAULT_ASPECT_RATIO = 16 / 9

const NO_VEHICLE_TEXTS = { pending: 'app.loading', failed: 'car.notLoaded', loaded: 'car.bindFirst' }

/** Routes without a page, which nothing links to. */
type ReservedRoute =
  '/pages/baseInfo/keyShare/index' | '/pages/baseInfo/vibrationAlarmPushSet/vibrationAlarmPushSet'

/** Pages that stay closed while the connected service is expired. */
const SERVICE_PAGES: (SubRoute | ReservedRoute)[] = [
  '/pages/baseInfo/carMessage/carMessage',
  '/pages/baseInfo/deviceDetail/upgradeList',
  '/pages/home/userCar/vehicleLocalization',
  '/pages/home/userCar/historyCourse',
  '/pages/home/userCar/pastTrip',
  '/pages/baseInfo/keyShare/index',
  '/pages/teamRide/teamMap',
  '/pages/teamRide/createOrJoinTeam',
  '/pages/baseInfo/vibrationAlarmPushSet/vibrationAlarmPushSet',
  '/pages/ridingReport/ridingReport',
]

/** Values derived from the current vehicle, and guarded navigation to the pages about it. */
export function useCarInfo() {
  const liveData = useLiveDataStore()
  const pictures = usePicturesStore()
  const unread = useUnreadStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo, carModalConfig, carDetailInfo } = storeToRefs(vehicle)
  const { carRealTimeData } = storeToRefs(liveData)

  const isWebServiceExpired = computed(() => isServiceExpired(carDetailInfo.value))

  const carName = computed(() => {
    if (!carBaseInfo.value.carVin) return vehicle.lookupStatus === 'failed' ? '--' : t('app.demoMoto')
    const { carModelName } = carRealTimeData.value
    return carBaseInfo.value.nickName || (carModelName ? t('common.my') + carModelName : '--')
  })

  /** The fuel gauge's lit bars (`val`) and total bars (`max`). */
  const carOil = computed(() => {
    if (!carBaseInfo.value.carVin) return { val: 5, max: 6 }
    const { selfFuelGridNumberStr = 0, totalGridNumTag = 6 } = carRealTimeData.value
    return {
      val: isWebServiceExpired.value ? 6 : Math.trunc(selfFuelGridNumberStr),
      max: Math.trunc(totalGridNumTag),
    }
  })

  const carImgWhRatio = computed(() => {
    if (!pictures.currentCarImg) return PLACEHOLDER_ASPECT_RATIO
    return (pictures.currentCarImgInfo.width && pictures.currentCarImgInfo.ratio) || DEFAULT_ASPECT_RATIO
  })

  /** In gcj02; null while it isn't known. */
  const carLocation = computed(() => {
    const { lgTag: lng = 0, ltTag: lat = 0 } = carRealTimeData.value
    return lng > 0 && lat > 0 ? { lng, lat } : null
  })

  function checkBindCar(): boolean {
    if (carBaseInfo.value.carVin) return true
    toast(t(UserUtil.isLogin() ? NO_VEHICLE_TEXTS[vehicle.lookupStatus] : 'car.bindFirst'))
    return false
  }

  /** Returns true when it has shown the renewal dialog; the caller must then stop. */
  function checkWebServiceExpired(route?: SubRoute): boolean {
    if (asFlag(UserUtil.get()?.testUserTag)) return false
    if (!isWebServiceExpired.value || (route && !SERVICE_PAGES.includes(route))) return false
    void askToRenew()
    return true
  }

  async function askToRenew(onConfirm = () => {}): Promise<void> {
    const popup = await openPagePopup({
      type: 'dialog1',
      overlayOpacity: 0.3,
      title: t('car.expired', { name: carName.value }),
      content: t('car.expiredNote'),
      btnList: [
        { name: 'cancel', text: t('car.renewLater'), btnClass: 'dialog1-btn1' },
        { name: 'confirm', text: t('car.renew'), btnClass: 'dialog1-btn2' },
      ],
    })
    popup.once('onEvent', (button) => {
      if (asRecord(button).name !== 'confirm') return
      onConfirm()
      jumpPage(RENEWAL_PAGE)
    })
  }

  /** Opens a car page and hands it the vehicle. */
  function jumpPage(route: SubRoute): void {
    if (!/(myGarage|allModels)$/.test(route) && !checkBindCar()) return
    if (!UserUtil.isLogin(true) || checkWebServiceExpired(route)) return
    const { carBaseInfo, carDetailInfo, carModalConfig } = vehicle
    const messages = {
      getCarVin: carVinPayload(carBaseInfo),
      getCarUuid: carUuidPayload(carBaseInfo, carDetailInfo, carModalConfig),
    }
    void open(route, { messages })
  }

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
    checkBindCar,
    checkWebServiceExpired,
    askToRenew,
    jumpPage,
  })
}
