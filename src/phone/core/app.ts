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

/** State shared by the whole app, in memory only. */
export interface AppGlobalData {
  readonly appVersion: string
  iosAppleId: string
  appPackageName: string
  /** The rider postponed the update until the next launch. */
  updateLater: boolean
  /** The period that ride reports cover. */
  rideReportConfig?: { year: string; period: string; type: string }
  /** Where on the vehicle's picture the rider left the entry to the ride report. */
  rideReportEntryPos?: { left: number; top: number }
  /** The document catalogues; absent until they have loaded. */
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

/** Returns the app's global data and operations. */
export function getApp(): typeof app {
  return app
}
