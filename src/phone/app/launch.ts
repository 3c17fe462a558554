import { watch } from 'vue'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { provideAddresses } from '@/kit/devices'
import { onLogin } from '@/kit/login'
import { networkAtRest } from '@/kit/network'
import { firstPagePainted, readAddress } from '@/kit/pages'
import { phoneStorage, webStorage } from '@/kit/storage'
import { protectedStorage } from '@/kit/storage/protected'
import {
  type LaunchArguments,
  launchArguments,
  lockOrientation,
  onAppHide,
  onAppShow,
  onNewArguments,
  systemInfo,
} from '@/kit/system'
import { getCommunityOptions, prepareCommunityTab } from '@/phone/community-host'
import { addLoginLog } from '@/phone/core/api'
import { initClientId, updateBaseUrlConfig, UserUtil } from '@/phone/core/http'
import { interrupt } from '@/phone/core/interruptions'
import { addressAt } from '@/phone/core/mapService'
import { PAGE_POPUP } from '@/phone/core/pagePopup'
import { open, preload, switchTab, VEHICLE_TAB } from '@/phone/core/routes'
import { tracker } from '@/phone/core/tracker'
import {
  clearPendingWidgetAction,
  parseWidgetActionFromRuntimeArgs,
  savePendingWidgetAction,
  syncWidgetOnAppForeground,
  updateCurrentCarWidgetDefault,
  type WidgetVehicle,
} from '@/phone/core/widget'
import { useLiveDataStore } from '@/phone/store/liveData'
import { usePicturesStore } from '@/phone/store/pictures'
import { POLLING_PERIOD_MS, usePollingStore } from '@/phone/store/polling'
import { useVehicleStore } from '@/phone/store/vehicle'
import { askToRenew, isPastLastDay } from '@/phone/ui/vehicle/guards'
import { forgetLastShown } from '@/phone/vehicle'
import { fetchInformationList } from './informationList'
import { pushDashboardVersionInfo } from './instrumentReport'
import { queryNotice, startNoticeTimer } from './notices'
import { explainPermissions } from './permissions'
import { handlePushes } from './push'

declare module '@/kit/bus' {
  interface BusEvents {
    OnAppShow: []
    OnAppHide: []
    windowResize: [{ size: { windowWidth: number; windowHeight: number } }]
  }
}

/** Lets the first screen's requests go first. */
const SERVICES_DELAY_MS = 1500

/** Asks for what the first screen shows. The answer travels while the rest of the app is being set up. */
export function askFirst(): void {
  const firstScreen = firstPagePainted().then(useLiveDataStore().afterFirstPaint)
  void usePollingStore().startPolling(firstScreen)
  void findVehicle(firstScreen)
}

/** A stored vehicle is shown before it is checked. */
async function findVehicle(firstScreen: Promise<void>): Promise<void> {
  const vehicle = useVehicleStore()
  vehicle.initAppData()
  if (vehicle.carBaseInfo.carVin) await firstScreen
  // The vehicle tab shares the request and shows its failure.
  await vehicle.getCurrCarInfo({ maxAgeMs: POLLING_PERIOD_MS }).catch(() => {})
}

/** Starts the app's services, once. */
export function launch(): void {
  void updateBaseUrlConfig()
  lockOrientation('portrait-primary')
  explainPermissions()
  provideAddresses(addressAt)
  tracker.provideTerminalId(() => useVehicleStore().carBaseInfo.terminalId ?? '')
  handlePushes()
  followWidget()
  followReportLinks()
  followVisibility()
  bus.on('USER_LOGIN_OUT', endCommunitySession)
  bus.on('USER_LOGIN_OUT', forgetLastShown)
  bus.on('USER_LOGIN_OUT', forgetPrivateRecords)
  onLogin(forgetChoiceOfOthers)
  addEventListener('resize', announceSize)
  void delay(SERVICES_DELAY_MS).then(networkAtRest).then(startServices)
}

/**
 * The community keeps a session of its own. What a member was writing stays, and after a lapsed login also their switch
 * for recommendations: only the same member gets them back.
 */
function endCommunitySession(user?: { userId: string }, isByChoice = false): void {
  const keys = isByChoice ? ['unsentTexts'] : ['unsentTexts', 'unsentPrivateTexts', 'userRecommendOpen']
  const kept = keys.map((key) => [key, webStorage.get(key)] as const)
  webStorage.clear()
  for (const [key, value] of kept) if (value !== '') webStorage.set(key, value)
  if (webStorage.get('userRecommendOpen') !== '') webStorage.set('lapsedRider', user?.userId)
}

function forgetChoiceOfOthers(): void {
  if (webStorage.get('lapsedRider') !== UserUtil.get()?.userId) webStorage.remove('userRecommendOpen')
}

/** Where the vehicle was, its dash cam, and a complaint that wasn't sent, are nobody else's business. */
function forgetPrivateRecords(user?: { userId: string }, isByChoice = false): void {
  if (!user || !isByChoice) return
  const { userId } = user
  phoneStorage
    .keys()
    .filter((key) => key.startsWith(`feedback_text_${userId},`) || isLiveData(key, userId))
    .forEach(phoneStorage.remove)
  // The dash cam's own code forgets it too, but may not have been loaded.
  for (const storage of [phoneStorage, protectedStorage]) storage.remove('lf_dvr_session')
}

const isLiveData = (key: string, userId: string): boolean =>
  key.startsWith(`home/${userId}/`) && key.endsWith('/carRealTimeData')

/** Stores the action of a tapped widget button; the vehicle tab carries it out. */
function followWidget(): void {
  handleWidgetRuntimeArgs()
  onNewArguments(() => {
    if (handleWidgetRuntimeArgs()) void switchTab(VEHICLE_TAB)
  })
  // What was tapped for one vehicle must not reach the next. The first one that is found after a start is no change.
  watch(
    () => useVehicleStore().carBaseInfo.carVin,
    (_, before) => before && clearPendingWidgetAction(),
    { flush: 'sync' },
  )

  if (!UserUtil.isLogin()) updateCurrentCarWidgetDefault('NO_LOGIN')
  bus.on('USER_LOGIN_OUT', () => {
    clearPendingWidgetAction()
    useVehicleStore().resetAppData()
    updateCurrentCarWidgetDefault('NO_LOGIN')
  })
}

/** Without a login there is no telling whose vehicle is meant. */
function handleWidgetRuntimeArgs(): boolean {
  const action = UserUtil.isLogin() ? parseWidgetActionFromRuntimeArgs(launchArguments().link) : ''
  if (!action || !interrupt()) return false
  // The question that this gives up must have ended before the vehicle tab can ask it again.
  setTimeout(savePendingWidgetAction, 0, action)
  return true
}

/** Only the details tell whether the connected service has expired. */
async function loadVehicleDetails(): Promise<void> {
  const vehicle = useVehicleStore()
  if (!vehicle.carDetailInfo.carUuid) {
    await vehicle.getCurrCarInfo({ maxAgeMs: POLLING_PERIOD_MS }).catch(() => {})
  }
}

/** A shared ride report leads whoever opens it to their own report of that period. */
function followReportLinks(): void {
  const openReport = async ({ link }: LaunchArguments) => {
    if (!/^lfmc:\/\/ridingReport\b/.test(link) || !interrupt() || !UserUtil.isLogin(true)) return
    await loadVehicleDetails()
    if (isPastLastDay()) return askToRenew()
    const { reportYear, reportQuarter } = readAddress(link.replace('lfmc://', '')).query
    void open('/pages/ridingReport/ridingReport', { query: { reportYear, reportQuarter } })
  }
  void firstPagePainted().then(() => openReport(launchArguments()))
  onNewArguments(openReport)
}

function followVisibility(): void {
  const polling = usePollingStore()
  onAppShow(() => {
    polling.appShow = true
    polling.loopGetData()
    syncWidgetOnAppForeground(widgetVehicle())
    tracker.onAppShow()
    bus.emit('OnAppShow')
  })
  onAppHide(() => {
    polling.appShow = false
    tracker.onAppHide()
    bus.emit('OnAppHide')
  })
}

function widgetVehicle(): WidgetVehicle {
  const { carBaseInfo, carDetailInfo, carModalConfig, lookupStatus } = useVehicleStore()
  const { currentCarImg, currentCarImgNative, defaultCarImg } = usePicturesStore()
  return {
    hasNoVehicle: lookupStatus === 'loaded' && !carBaseInfo.carVin,
    carBaseInfo,
    carDetailInfo,
    carModalConfig,
    carRealTimeData: useLiveDataStore().carRealTimeData,
    currentCarImg,
    currentCarImgNative,
    defaultCarImg,
  }
}

function announceSize(): void {
  const { windowWidth, windowHeight } = systemInfo()
  bus.emit('windowResize', { size: { windowWidth, windowHeight } })
}

/** Background work that nothing waits for. Each task retries or ignores its own failures. */
function startServices(): void {
  const pictures = usePicturesStore()
  pictures.getDefaultCarImg().catch(() => {})
  getCommunityOptions().catch(() => {})
  void fetchInformationList()
  void initClientId().then(queryNotice)
  startNoticeTimer()
  pushDashboardVersionInfo()
  tracker.restore()
  // This page shows the loading indicator, so its own code must be ready.
  void preload(PAGE_POPUP)
  if (UserUtil.isLogin()) void addLoginLog()
  prepareCommunityTab()
}
