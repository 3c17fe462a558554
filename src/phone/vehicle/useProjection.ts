/*
 * Checks login, a bound vehicle and the last day, in that order, before it starts the projection,
 * and ends with one toast that tells the result.
 */
import { projectScreen } from '@/kit/devices/projection'
import { failureText } from '@/kit/failure'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { withTimeout } from '@/kit/timeout'
import { UserUtil } from '@/phone/core/http'
import { useVehicleStore } from '@/phone/store/vehicle'
import { askToRenew, checkBindCar, isPastLastDay } from '@/phone/ui/vehicle/guards'

/** A display that is off or out of reach may never answer. */
const MAX_WAIT_MS = 30_000

/** Brings the phone's navigation to the vehicle's display. */
export function useProjection() {
  const vehicle = useVehicleStore()

  async function onProjection(): Promise<void> {
    if (!UserUtil.isLogin()) return toast(t('car.bindFirst'))
    if (!checkBindCar()) return
    if (isPastLastDay()) return askToRenew()

    showLoading(t('vehicle.projecting'), { mask: true })
    // A failure becomes its text here, so the catch after withTimeout is left for a display that
    // stays silent for 30 seconds. An empty reason means that the projection succeeded.
    const projection = projectScreen(vehicle.carBaseInfo.carNo ?? '').catch(failureText)
    const reason = await withTimeout(projection, MAX_WAIT_MS).catch(() => t('vehicle.silentDisplay'))
    hideLoading()
    toast(reason || t('vehicle.projected'))
  }

  return { onProjection }
}
