import { watch } from 'vue'
import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { trackLogin } from '@/kit/login'
import { usePageTimer } from '@/kit/pages'
import { type LoadedRecord, showFailure } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { AsyncScheduler } from '@/phone/core/scheduler'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import {
  currentVehicleIds,
  isCurrentVehicle,
  requireSameVehicle,
  type VehicleIds,
} from '@/phone/store/useVehicleRecord'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getCarNames, saveCarNames } from './api'

const FIELDS = {
  carNo: { label: 'common.carNo', placeholder: 'app.appTip45' },
  nickName: { label: 'app.carName', placeholder: 'app.appTip44' },
}
type Field = keyof typeof FIELDS

const MAX_LENGTH = 15
const RELOAD_DELAY_MS = 1000

/** By rider, vehicle and field: a text that couldn't be saved, or was being typed when the session expired. It is offered again. */
const unsaved = new Map<string, string>()
const keyOf = ({ carVin }: VehicleIds, field: Field) => [UserUtil.get()?.userId, carVin, field].join()

/** Each request carries both texts, so the next one waits until the last has been stored. */
const saves = new AsyncScheduler(1)

/** Edits the plate and the nickname. Both are always sent, so neither can change before the details are known. */
export function useCarNames(details: LoadedRecord<CarDetailInfo>) {
  const vehicle = useVehicleStore()
  const timer = usePageTimer()
  /** By the same keys as `unsaved`: texts that are being saved. They show in place of what was loaded before. */
  const saving = new Map<string, string>()

  async function edit(field: Field): Promise<void> {
    if (!details.data) return
    const { label, placeholder } = FIELDS[field]
    const car = currentVehicleIds()
    const key = keyOf(car, field)
    const fieldData = { fieldName: t(label), fieldTip: t(placeholder), maxLength: MAX_LENGTH }
    const editor = await open('/pages/baseInfo/setValuePage/setValuePage', {
      messages: { getFieldData: { fieldData, defaultValue: unsaved.get(key) ?? details.data[field] } },
    })
    editor.once('saveEvent', (text) => void save(car, field, text))
    editor.once('interrupted', (text) => unsaved.set(key, text))
  }

  function show(field: Field, text?: string): void {
    if (details.data) details.data = { ...details.data, [field]: text }
  }

  async function save(car: VehicleIds, field: Field, text: string): Promise<void> {
    const key = keyOf(car, field)
    const before = details.data?.[field]
    const isSameLogin = trackLogin()
    unsaved.set(key, text)
    try {
      requireSameVehicle(car)
      saving.set(key, text)
      show(field, text)
      const names = await saves.add(async () => {
        const latest = { ...(await getCarNames(car.carUuid)), [field]: text }
        if (!isSameLogin()) throw new Cancelled()
        toast({ text: await saveCarNames(car, latest), duration: 2000 })
        return latest
      })
      if (unsaved.get(key) === text) unsaved.delete(key)
      if (isCurrentVehicle(car)) vehicle.setCarBaseInfo({ ...vehicle.carBaseInfo, ...names })
    } catch (reason) {
      forget(key, text)
      if (isCurrentVehicle(car)) show(field, before)
      showFailure(reason)
    }
    timer.after(RELOAD_DELAY_MS, () => {
      forget(key, text)
      void details.reload()
    })
  }

  /** The rider may have entered the next text by then. */
  function forget(key: string, text: string): void {
    if (saving.get(key) === text) saving.delete(key)
  }

  for (const field of ['carNo', 'nickName'] as const) {
    watch(
      () => details.data?.[field],
      (shown) => {
        const text = saving.get(keyOf(currentVehicleIds(), field))
        if (text !== undefined && shown !== text) show(field, text)
      },
      { flush: 'sync' },
    )
    // A rider who left while a name was being saved may be back here when it is stored.
    watch(
      () => vehicle.carBaseInfo[field],
      (text) => text !== undefined && show(field, text),
    )
  }

  return { edit }
}
