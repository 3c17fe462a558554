import { computed, reactive, watch } from 'vue'
import { asRecord } from '@/kit/data'
import { failureText, isUnanswered } from '@/kit/failure'
import { choose } from '@/kit/feedback'
import { record, text } from '@/kit/fields'
import { onUnload, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { filterEmpty } from '@/phone/core/filters'
import { UserUtil } from '@/phone/core/http'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'
import { getAllCars, getCarDetailInfo } from '@/phone/store/api'
import { queryGoodsInfo } from './api'

export const nameOf = ({ nickName, carVin }: CarBaseInfo): string => filterEmpty(nickName || carVin)
/** Hardly anybody knows a vehicle by its VIN alone, and two can be of the same model. */
const choiceOf = (car: CarBaseInfo): string =>
  car.nickName || !car.carModelName ? nameOf(car) : `${car.carModelName} ${car.carVin}`

const readChoice = record({ carVin: text, productId: text })

/** One of the rider's vehicles, with the packages on sale for it. */
export function usePurchase() {
  const storageKey = `renewal/${UserUtil.get()?.userId ?? ''}`
  /** Stored until the page closes, since a reload would otherwise lead back to the current vehicle. */
  const choice = reactive(readChoice(usePage().hasOpener ? {} : asRecord(phoneStorage.get(storageKey))))

  const offer = useRecord(async () => {
    const carList = await getAllCars()
    // Once shown, it stays this one, although another vehicle may become the current one.
    choice.carVin ||=
      (carList.find(({ userCarUseState }) => userCarUseState === 1) ?? carList[0])?.carVin ?? ''
    const car = carList.find(({ carVin }) => carVin === choice.carVin)
    if (!car) return { carList, products: [] }
    try {
      const [details, products] = await Promise.all([
        getCarDetailInfo(car.carUuid),
        queryGoodsInfo(car.carModelId),
      ])
      return { carList, car, daysLeft: details.webServiceResidue, products }
    } catch (reason) {
      if (isUnanswered(reason)) throw reason
      // What is refused for one vehicle may be on sale for another, which the rider can still choose.
      return { carList, car, products: [], failure: failureText(reason) }
    }
  })

  const product = computed(() => {
    const products = offer.data?.products ?? []
    return products.find(({ id }) => id === choice.productId) ?? products[0]
  })

  function selectCar(carVin?: string): void {
    if (!carVin || carVin === choice.carVin) return
    choice.carVin = carVin
    void offer.restart()
  }

  async function openCarSelect(): Promise<void> {
    if (!offer.data) return
    const { carList, car: shown } = offer.data
    const entries = carList.map((car) =>
      car === shown ? { text: `${choiceOf(car)} ✓`, color: 'var(--accent-text)' } : choiceOf(car),
    )
    const index = await choose({ title: t('tip.tip1000'), entries, cancelText: t('btn.cancel') })
    if (index !== undefined) selectCar(carList[index]?.carVin)
  }

  watch(choice, () => phoneStorage.set(storageKey, { ...choice }))
  onUnload(() => phoneStorage.remove(storageKey))

  return reactive({ offer, product, choice, selectCar, openCarSelect })
}
