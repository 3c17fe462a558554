import { reactive } from 'vue'

interface GlobalData {
  /** The rider postponed the update until the next launch. */
  updateLater: boolean
  /** The period that ride reports cover. */
  rideReportConfig?: { year: string; period: string; type: string }
  /** Where on the vehicle's picture the rider left the entry to the ride report. */
  rideReportEntryPos?: { left: number; top: number }
  /** The document catalogues; absent until they have loaded. */
  informationList?: { catalogNo: string; uuid: string }[]
}

/** What features share for the length of a run. */
export const globalData: GlobalData = reactive({ updateLater: false })
