import { computed, shallowReactive, watch } from 'vue'
import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { type LoadedRecord, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import {
  currentVehicleIds,
  isCurrentVehicle,
  requireSameVehicle,
  type VehicleIds,
} from '@/phone/store/useVehicleRecord'
import { useVehicleStore } from '@/phone/store/vehicle'
import { type CarNames, getCarNames, saveCarNames } from './api'

const FIELDS = {
  carNo: { label: 'common.carNo', placeholder: 'app.appTip45' },
  nickName: { label: 'app.carName', placeholder: 'app.appTip44' },
}
type Field = keyof typeof FIELDS

const MAX_LENGTH = 15
const RELOAD_DELAY_MS = 1000

/** A text that couldn't be saved, or was being typed when the session expired. It is offered again. */
const unsaved = new Map<string, string>()
/** A text on its way to the back-end. It shows in place of the stored one. */
const saving = shallowReactive(new Map<string, string>())
const keyOf = ({ carVin }: VehicleIds, field: Field) => [UserUtil.get()?.userId, carVin, field].join()

/**
 * Each request carries both names, so the next one waits until the last has been stored, also if the page was opened anew
 * meanwhile.
 */
const save = useAction(
  async (car: VehicleIds, entered: CarNames) => {
    const latest = { ...(await getCarNames(car.carUuid)), ...entered }
    requireSameVehicle(car)
    toast({ text: await saveCarNames(car, latest), duration: 2000 })
    const vehicle = useVehicleStore()
    if (isCurrentVehicle(car)) vehicle.setCarBaseInfo({ ...vehicle.carBaseInfo, ...latest })
  },
  { inTurn: true },
)

/** Shows and edits the plate and the nickname. */
export function useCarNames(details: LoadedRecord<CarDetailInfo>) {
  const vehicle = useVehicleStore()

  const nameOf = (field: Field) => saving.get(keyOf(currentVehicleIds(), field)) ?? details.data?.[field]
  const names = computed(() => ({ carNo: nameOf('carNo'), nickName: nameOf('nickName') }))

  async function edit(field: Field): Promise<void> {
    if (!details.data) return
    const { label, placeholder } = FIELDS[field]
    const car = currentVehicleIds()
    const key = keyOf(car, field)
    const fieldData = { fieldName: t(label), fieldTip: t(placeholder), maxLength: MAX_LENGTH }
    const editor = await open('/pages/baseInfo/setValuePage/setValuePage', {
      messages: { getFieldData: { fieldData, defaultValue: unsaved.get(key) ?? nameOf(field) } },
    })
    editor.once('interrupted', (text) => unsaved.set(key, text))
    editor.once('saveEvent', async (text) => {
      saving.set(key, text)
      if (await save(car, { [field]: text })) unsaved.delete(key)
      else unsaved.set(key, text)
      // The rider may have entered the next text by then.
      if (saving.get(key) === text) saving.delete(key)
      await delay(RELOAD_DELAY_MS)
      await details.reload()
    })
  }

  // The rider may have left the page, and opened it again before the name was stored.
  watch(
    () => vehicle.carBaseInfo,
    ({ carNo = details.data?.carNo, nickName = details.data?.nickName }) => {
      if (details.data) details.data = { ...details.data, carNo, nickName }
    },
  )

  return { names, edit }
}
