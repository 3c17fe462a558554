import { reactive } from 'vue'
import { setTitle } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { calcZoom } from './geo'
import { appLocalFlag, handleNavigation, openURL } from './mapApps'
import { hidePageLoading, showPageLoading } from './pagePopup'
import { jumpbdApplet, makePhomeCall, openTongZhi } from './phone'
import { settings } from './settings'

/** The vehicle's tab, where the app starts. */
export const VEHICLE_TAB = '/pages/home/userCar/userCar'

/** What the whole app shares while it runs. */
export interface AppGlobalData {
  readonly appVersion: string
  iosAppleId: string
  appPackageName: string
  /** The rider put off the upgrade for this run. */
  updateLater: boolean
  /** The period that ride reports cover. */
  rideReportConfig?: { year: string; period: string; type: string }
  /** Where the rider left the floating entry to the ride report. */
  rideReportEntryScreenPos?: { left: number; top: number }
  /** The document catalogues; absent until the back-end has named them. */
  informationList?: { catalogNo: string; uuid: string }[]
}

const globalData = reactive<AppGlobalData>({
  get appVersion() {
    return systemInfo().appVersion
  },
  iosAppleId: settings.iosAppleId,
  appPackageName: settings.appPackageName,
  updateLater: false,
})

const app = {
  globalData,
  handleNavigation,
  openURL,
  appLocalFlag,
  calcZoom,
  makePhomeCall,
  jumpbdApplet,
  openTongZhi,
  showPageLoading,
  hidePageLoading,
  setPageTitle(route: string, title: string): void {
    setTitle(title, route)
  },
}

/** The root's data and operations, from everywhere. */
export function getApp(): typeof app {
  return app
}
