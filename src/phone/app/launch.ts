import { bus } from '@/kit/bus'
import { provideAddresses } from '@/kit/devices'
import { preload, switchTab } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import {
  launchArguments,
  lockOrientation,
  onAppHide,
  onAppShow,
  onNewArguments,
  systemInfo,
} from '@/kit/system'
import { VEHICLE_TAB } from '@/phone/core/app'
import { initClientId, updateBaseUrlConfig, UserUtil } from '@/phone/core/http'
import { addressAt } from '@/phone/core/mapService'
import { PAGE_POPUP } from '@/phone/core/pagePopup'
import { addLoginLog } from '@/phone/core/reports'
import { tracker } from '@/phone/core/tracker'
import {
  parseWidgetActionFromRuntimeArgs,
  savePendingWidgetAction,
  syncWidgetOnAppForeground,
  updateCurrentCarWidgetDefault,
} from '@/phone/core/widget'
import { useHome } from '@/phone/store/home'
import { fetchInformationList } from './informationList'
import { pushDashboardVersionInfo } from './instrumentReport'
import { queryNotice, startNoticeTimer } from './notices'
import { explainPermissions } from './permissions'
import { handlePushes } from './push'

/** Starts the app's services, once. The store must be installed. */
export function launch(): void {
  void updateBaseUrlConfig()
  lockOrientation('portrait-primary')
  explainPermissions()
  provideAddresses(addressAt)
  tracker.provideTerminalId(() => useHome().carBaseInfo.terminalId ?? '')
  handlePushes()
  followWidget()
  followVisibility()
  // The community keeps a session of its own.
  bus.on('USER_LOGIN_OUT', webStorage.clear)
  addEventListener('resize', announceSize)
  appStart()
}

/** A widget's button waits for the vehicle's page, which carries it out. */
function followWidget(): void {
  handleWidgetRuntimeArgs()
  onNewArguments(() => {
    if (handleWidgetRuntimeArgs() && UserUtil.isLogin()) void switchTab(VEHICLE_TAB)
  })

  if (!UserUtil.isLogin()) updateCurrentCarWidgetDefault('NO_LOGIN')
  bus.on('USER_LOGIN_OUT', () => {
    useHome().resetAppData()
    updateCurrentCarWidgetDefault('NO_LOGIN')
  })
}

function handleWidgetRuntimeArgs(): boolean {
  const action = parseWidgetActionFromRuntimeArgs(launchArguments().link)
  savePendingWidgetAction(action)
  return action !== ''
}

function followVisibility(): void {
  const home = useHome()
  onAppShow(() => {
    home.appShow = true
    home.loopGetData()
    syncWidgetOnAppForeground(home)
    tracker.onAppShow()
    bus.emit('OnAppShow')
  })
  onAppHide(() => {
    home.appShow = false
    tracker.onAppHide()
    bus.emit('OnAppHide')
  })
}

function announceSize(): void {
  const { windowWidth, windowHeight } = systemInfo()
  bus.emit('windowResize', { size: { windowWidth, windowHeight } })
}

/** The first screen's own questions go first. */
const HEAD_START = 1500

function appStart(): void {
  const home = useHome()
  home.initAppData()
  home.loopGetData()
  setTimeout(startServices, HEAD_START)
}

/** Nobody waits for any of these: each gets over its own failures, or its next turn does. */
function startServices(): void {
  const home = useHome()
  home.getDefaultCarImg().catch(() => {})
  home.getCommunityOptions().catch(() => {})
  void fetchInformationList()
  void initClientId().then(queryNotice)
  startNoticeTimer()
  pushDashboardVersionInfo()
  tracker.restore()
  // It says that the app waits, so it mustn't be waited for itself.
  void preload(PAGE_POPUP)
  if (UserUtil.isLogin()) void addLoginLog()
}
