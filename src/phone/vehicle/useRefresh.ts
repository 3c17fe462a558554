import { bus } from '@/kit/bus'
import { supports } from '@/kit/devices'
import { onPullDownRefresh, onShow, usePage } from '@/kit/pages'
import { showFailure } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'
import { preload } from '@/phone/core/routes'
import { useLiveDataStore } from '@/phone/store/liveData'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useLaunchPopups } from './useLaunchPopups'
import type { useMonthStat } from './useMonthStat'
import type { useRideReport } from './useRideReport'
import type { useWidgetSync } from './useWidgetSync'

interface Parts {
  month: ReturnType<typeof useMonthStat>
  report: ReturnType<typeof useRideReport>
  widget: ReturnType<typeof useWidgetSync>
}

/** Loads the tab's contents whenever it is shown or pulled down. What the rider may not need waits for the vehicle. */
export function useRefresh({ month, report, widget }: Parts) {
  const page = usePage()
  const vehicle = useVehicleStore()
  const liveData = useLiveDataStore()
  const popups = useLaunchPopups({ isReportShown: () => report.rrPopupData !== null })
  let isFirstShow = true

  async function refresh({ maxAgeMs = 0 } = {}): Promise<void> {
    widget.scheduleSyncWidget({ force: true })
    if (!UserUtil.isLogin()) return
    vehicle.initAppData()
    void month.queryRouteStat()
    await vehicle.getCurrCarInfo({ maxAgeMs }).finally(() => void report.fetchRideReportConfig())
  }

  onShow(async () => {
    await liveData.afterFirstPaint()
    // The launch asks for the vehicle, too. A failure shows in the tab.
    const maxAgeMs = isFirstShow ? POLLING_PERIOD_MS : 0
    isFirstShow = false
    await refresh({ maxAgeMs }).catch(() => {})
    if (!UserUtil.isLogin()) return
    void report.fetchAgreementTitle()
    void popups.showPopup()
    if (supports.dashcam) void preload('/pages/dvr/index')
  })
  // The answer may come only after the rider has returned to the tab.
  bus.on('UNBIND_CAR_SUCCESS', () => page.isVisible && void refresh().catch(() => {}))
  onPullDownRefresh(() => refresh().catch(showFailure))

  return { refresh }
}
