import { toast } from '@/kit/feedback'
import { usePageTimer } from '@/kit/pages'
import { type LoadedRecord, showFailure } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { currentVehicleIds } from '@/phone/store/useVehicleRecord'
import { useVehicleStore } from '@/phone/store/vehicle'
import { saveCarNames } from './api'

const FIELDS = {
  carNo: { label: 'common.carNo', placeholder: 'app.appTip45' },
  nickName: { label: 'app.carName', placeholder: 'app.appTip44' },
}
type Field = keyof typeof FIELDS

const MAX_LENGTH = 15
const RELOAD_DELAY_MS = 1000

/** By rider, vehicle and field: a text that couldn't be saved, or was being typed when the session expired. It is offered again. */
const unsaved = new Map<string, string>()
const keyOf = (field: Field) => [UserUtil.get()?.userId, currentVehicleIds().carVin, field].join()

/** Edits the plate and the nickname. Both are always sent, so neither can change before the details are known. */
export function useCarNames(details: LoadedRecord<CarDetailInfo>) {
  const vehicle = useVehicleStore()
  const timer = usePageTimer()

  async function edit(field: Field): Promise<void> {
    if (!details.data) return
    const { label, placeholder } = FIELDS[field]
    const key = keyOf(field)
    const fieldData = { fieldName: t(label), fieldTip: t(placeholder), maxLength: MAX_LENGTH }
    const editor = await open('/pages/baseInfo/setValuePage/setValuePage', {
      messages: { getFieldData: { fieldData, defaultValue: unsaved.get(key) ?? details.data[field] } },
    })
    editor.once('saveEvent', (text) => void save(field, text))
    editor.once('interrupted', (text) => unsaved.set(key, text))
  }

  async function save(field: Field, text: string): Promise<void> {
    const before = details.data
    if (!before) return
    const { carVin } = currentVehicleIds()
    const key = keyOf(field)
    const names = { carNo: before.carNo, nickName: before.nickName, [field]: text }
    details.data = { ...before, ...names }
    try {
      toast({ text: await saveCarNames({ carVin, ...names }), duration: 2000 })
      unsaved.delete(key)
      if (vehicle.carBaseInfo.carVin === carVin) vehicle.setCarBaseInfo({ ...vehicle.carBaseInfo, ...names })
    } catch (reason) {
      details.data = before
      unsaved.set(key, text)
      showFailure(reason)
    }
    timer.after(RELOAD_DELAY_MS, () => void details.reload())
  }

  return { edit }
}
