import { computed, reactive, ref } from 'vue'
import { choose } from '@/kit/feedback'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { filterEmpty } from '@/phone/core/filters'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'
import { getCarDetailInfo } from '@/phone/store/api'
import { getOwnVehicles, queryGoodsInfo } from './api'

export const nameOf = ({ nickName, carVin }: CarBaseInfo): string => filterEmpty(nickName || carVin)

/** One of the rider's vehicles, with the packages on sale for it. */
export function usePurchase() {
  /** The current vehicle is served until another one is named. */
  let wantedVin: string | undefined
  const pickedId = ref('')

  const offer = useRecord(async () => {
    const carList = await getOwnVehicles()
    const car =
      carList.find(({ carVin }) => carVin === wantedVin) ??
      carList.find(({ userCarUseState }) => userCarUseState === 1) ??
      carList[0]
    if (!car) return null
    const [details, products] = await Promise.all([
      getCarDetailInfo(car.carUuid),
      queryGoodsInfo(car.carModelId),
    ])
    return { carList, car, daysLeft: details.webServiceResidue, products }
  })

  const product = computed(() => {
    const products = offer.data?.products ?? []
    return products.find(({ id }) => id === pickedId.value) ?? products[0]
  })

  function selectCar(carVin?: string): void {
    if (carVin === wantedVin) return
    wantedVin = carVin
    void offer.restart()
  }

  async function openCarSelect(): Promise<void> {
    if (!offer.data) return
    const { carList, car: shown } = offer.data
    const entries = carList.map((car) =>
      car.carVin === shown.carVin ? { text: `${nameOf(car)} ✓`, color: 'var(--accent-text)' } : nameOf(car),
    )
    const index = await choose({ title: t('tip.tip1000'), entries, cancelText: t('btn.cancel') })
    if (index !== undefined) selectCar(carList[index]?.carVin)
  }

  return reactive({ offer, product, pickedId, selectCar, openCarSelect })
}
