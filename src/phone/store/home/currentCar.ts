/*
 * Settles which vehicle is current, either by asking the back-end or by taking the rider's choice,
 * and sends both through the same last step. That step stores the base record first and then loads
 * details and model side by side. Both ways share one question sequence, so a choice made during a
 * lookup stops the lookup at its next check.
 */
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, rowsOf, UserUtil } from '@/phone/core/http'
import {
  type CarBaseInfo,
  readCarBaseInfo,
  readCarDetailInfo,
  readCarModalConfig,
} from '@/phone/core/vehicleRecords'
import { createQuestions } from './answers'
import type { VehicleRecords } from './vehicle'

/** Which of the rider's vehicles is the current one, as the back-end has it or as the rider chose. */
export function currentCar(vehicle: VehicleRecords, resetAppData: () => void, refreshAll: () => void) {
  const nextQuestion = createQuestions()

  async function getCurrCarInfo(): Promise<void> {
    if (!UserUtil.isLogin()) return
    const isWanted = nextQuestion()
    const marked = await firstCar({ userCarUseState: 1 })
    const car = marked ?? (await firstCar())
    if (!isWanted()) return

    if (car?.carVin && !marked) {
      await ask('POST_FORM', BaseUrl.modifyUseState, { vin: car.carVin })
      if (!isWanted()) return
    }
    // The row was read before the vehicle was marked and may still say 0, hence the 1 set here.
    if (car?.carUuid) await show({ ...car, userCarUseState: 1 }, isWanted)
    else resetAppData()
  }

  /** The rider chose this vehicle: answers to earlier questions no longer count. */
  async function updateCurrCarInfo(car: CarBaseInfo): Promise<void> {
    const isWanted = nextQuestion()
    if (isWanted()) await show({ ...car, userCarUseState: 1 }, isWanted)
  }

  async function show(car: CarBaseInfo, isWanted: () => boolean): Promise<void> {
    // Must be compared before the next line overwrites the stored record, or no vehicle would ever
    // look new.
    const isNew = car.carUuid !== vehicle.carBaseInfo.value.carUuid
    vehicle.setCarBaseInfo(car)
    // Its live data need not wait for the next round.
    if (isNew) refreshAll()
    const [details, model] = await Promise.all([
      ask('GET', BaseUrl.carDetailInfo, { carUuid: car.carUuid }).then(dataOf(readCarDetailInfo)),
      ask('POST', BaseUrl.modelQueryCarModelExtendg, { modelId: car.carModelId }).then(
        dataOf(readCarModalConfig),
      ),
    ])
    // The setters below save into whichever vehicle's folder is open, so late details of one
    // vehicle would end up in another's records.
    if (!isWanted() || car.carUuid !== vehicle.carBaseInfo.value.carUuid) return
    if (details.carUuid) vehicle.setCarDetailInfo(details)
    if (model.modelId) vehicle.setCarModalConfig(model)
  }

  return { getCurrCarInfo, updateCurrCarInfo }
}

async function firstCar(filter: object = {}): Promise<CarBaseInfo | undefined> {
  const page = { ...filter, pageNum: 1, pageSize: 1, bindUserId: UserUtil.get()?.userId }
  const [car] = rowsOf(readCarBaseInfo)(await ask('POST', BaseUrl.getCarList, page))
  return car
}
