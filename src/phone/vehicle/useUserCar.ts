/*
 * Brings the tab's composables together and derives from the stores which situation the tab is in.
 * A refresh runs on each show with a login, on pulling down and when takeStep retries; its outcome
 * goes into answer. The situation combines that outcome with the vehicle's data, the live data and
 * the login. The other composables are handed on for the view to use.
 */
import { computed, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { onPullDownRefresh, onShow, open, preload } from '@/kit/pages'
import { UserUtil } from '@/phone/core/http'
import { updateCurrentCarWidgetDefault, WIDGET_STATE } from '@/phone/core/widget'
import { useBlue } from '@/phone/key'
import { useLiveDataStore } from '@/phone/store/liveData'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { BINDING, type VehicleFunction } from './functions'
import { useCarAddress } from './useCarAddress'
import { useLaunchPopups } from './useLaunchPopups'
import { useMonthStat } from './useMonthStat'
import { useProjection } from './useProjection'
import { useRideReport } from './useRideReport'
import { useWidgetActions } from './useWidgetActions'
import { useWidgetSync } from './useWidgetSync'

export type Situation = 'vehicle' | 'loggedOut' | 'loading' | 'noVehicle' | 'failed'

/** Otherwise the tab shows the demo vehicle. */
export function hasVehicle(situation: Situation): situation is 'vehicle' | 'loading' {
  // Loading counts as having a vehicle, so the demo doesn't appear while the answer is still
  // awaited.
  return situation === 'vehicle' || situation === 'loading'
}

/** What the tab does, and whether it has a vehicle to show. */
export function useUserCar() {
  const liveData = useLiveDataStore()
  const vehicle = useVehicleStore()
  const { jumpPage } = useCarInfo()
  const key = useBlue()
  const address = useCarAddress()
  const month = useMonthStat()
  const report = useRideReport()
  const { onProjection } = useProjection()
  const { showPopup } = useLaunchPopups(() => report.rrPopupData.value !== null)
  const { scheduleSyncWidget } = useWidgetSync({ ...key, ...address })
  useWidgetActions({ ...key, onProjection })

  /** What the tab shows as long as no vehicle is known. */
  const answer = ref<'loading' | 'noVehicle' | 'failed'>('loading')
  const isLoggedIn = ref(UserUtil.isLogin())
  const situation = computed<Situation>(() => {
    // A vehicle already in the store counts as known once live data has come or the request has
    // ended, even by failing. So 'failed' is only seen without a carVin.
    const isKnown = liveData.carRealTimeData.carUuid !== undefined || answer.value !== 'loading'
    if (vehicle.carBaseInfo.carVin) return isKnown ? 'vehicle' : 'loading'
    if (!isLoggedIn.value) return 'loggedOut'
    return answer.value
  })

  async function refresh(): Promise<void> {
    vehicle.initAppData()
    scheduleSyncWidget(true)
    month.queryRouteStat().catch(() => {})
    try {
      await vehicle.getCurrCarInfo()
      // This is also set when a vehicle was found. The situation looks at carVin first, so then it
      // merely ends 'loading'.
      answer.value = 'noVehicle'
    } catch (reason) {
      answer.value = 'failed'
      // Passed on so that the caller decides: onShow stays silent, while the pull-down and
      // takeStep show the reason.
      throw reason
    } finally {
      // The vehicle comes first.
      void report.fetchRideReportConfig()
    }
  }

  onShow(() => {
    isLoggedIn.value = UserUtil.isLogin()
    if (!isLoggedIn.value) return updateCurrentCarWidgetDefault(WIDGET_STATE.NO_LOGIN)
    // The failure is swallowed before finally, so the steps below run after a failed refresh, too.
    refresh()
      .catch(() => {})
      .finally(() => {
        void report.fetchAgreementTitle()
        void showPopup()
        void preload('/pages/dvr/index')
      })
  })

  onPullDownRefresh(async () => {
    if (!UserUtil.isLogin()) return updateCurrentCarWidgetDefault(WIDGET_STATE.NO_LOGIN)
    await refresh().catch((reason) => toast(failureText(reason)))
  })

  /** The step that leads to a vehicle on the screen. */
  function takeStep(): void {
    // Only a failure is retried here. Resetting the answer first makes the tab show 'loading'
    // instead of the old failure.
    if (situation.value === 'failed') {
      answer.value = 'loading'
      refresh().catch((reason) => toast(failureText(reason)))
    } else if (UserUtil.isLogin(true)) void open(BINDING)
  }

  // An action takes precedence over the route, so 'find' and 'projection' never open a page from
  // here.
  function choose({ route = '', action, isOpen }: VehicleFunction): void {
    if (action === 'find') void key.onFlashToot()
    else if (action === 'projection') void onProjection()
    else if (isOpen) void open(route)
    else jumpPage(route)
  }

  return { situation, takeStep, choose, key, address, month, report }
}
