import { asRecord } from '@/kit/data'
import type { Remedy } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { NoVehicle } from '@/phone/store/useVehicleRecord'

/** What helps where a retry can't: a page can also be open, or opened by a notification, without a login or a vehicle. */
export function findRemedy(reason: unknown): Remedy | undefined {
  if (reason instanceof NoVehicle) return { text: t('common.bind_car1'), run: bindVehicle }
  if (asRecord(reason).code !== 401 || UserUtil.isLogin()) return undefined
  return { text: t('btn.logIn'), run: () => void UserUtil.isLogin(true) }
}

function bindVehicle(): void {
  if (UserUtil.isLogin(true)) void open('/pages/baseInfo/bindingVehicles/bindingVehicles')
}
