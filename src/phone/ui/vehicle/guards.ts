import { asFlag, asRecord } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { openPagePopup } from '@/phone/core/pagePopup'
import { open, type SubRoute } from '@/phone/core/routes'
import { isServiceExpired } from '@/phone/core/vehicleRecords'
import { carUuidPayload, carVinPayload } from '@/phone/store/handOver'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { useVehicleStore } from '@/phone/store/vehicle'

export const RENEWAL_PAGE = '/pages/baseInfo/smartService/smartService'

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

/** Whether the rider has a vehicle. If not, says so. */
export function checkBindCar(): boolean {
  const { carBaseInfo, lookupStatus } = useVehicleStore()
  if (carBaseInfo.carVin) return true
  toast(t(UserUtil.isLogin() ? NO_VEHICLE_TEXTS[lookupStatus] : 'car.bindFirst'))
  return false
}

/** Unlike other functions, the ride report and the projection still open with 0 days left. */
export function isPastLastDay(): boolean {
  return (useVehicleStore().carDetailInfo.webServiceResidue ?? 0) < 0
}

/** Whether the expired service stops the rider. Test users are never stopped. */
export function isStoppedByExpiry(): boolean {
  return isServiceExpired(useVehicleStore().carDetailInfo) && !asFlag(UserUtil.get()?.testUserTag)
}

/** Returns true when it has shown the renewal dialog; the caller must then stop. */
export function checkWebServiceExpired(route?: SubRoute): boolean {
  if (!isStoppedByExpiry()) return false
  if (route && !SERVICE_PAGES.includes(route)) return false
  void askToRenew()
  return true
}

export async function askToRenew(onConfirm = () => {}): Promise<void> {
  const messages = currentHandOver()
  const popup = await openPagePopup({
    type: 'dialog1',
    overlayOpacity: 0.3,
    title: t('car.expired', { name: useCarInfo().carName }),
    content: t('car.expiredNote'),
    btnList: [
      { name: 'cancel', text: t('car.renewLater'), btnClass: 'dialog1-btn1' },
      { name: 'confirm', text: t('car.renew'), btnClass: 'dialog1-btn2' },
    ],
  })
  popup.once('onEvent', (button) => {
    if (asRecord(button).name !== 'confirm') return
    onConfirm()
    jumpPage(RENEWAL_PAGE, messages)
  })
}

function currentHandOver() {
  const { carBaseInfo, carDetailInfo, carModalConfig } = useVehicleStore()
  return {
    getCarVin: carVinPayload(carBaseInfo),
    getCarUuid: carUuidPayload(carBaseInfo, carDetailInfo, carModalConfig),
  }
}

/** Opens a page about a vehicle, by default the current one, and hands it the vehicle. */
export function jumpPage(route: SubRoute, messages = currentHandOver()): void {
  if (!/(myGarage|allModels)$/.test(route) && !checkBindCar()) return
  if (!UserUtil.isLogin(true) || checkWebServiceExpired(route)) return
  void open(route, { messages })
}
