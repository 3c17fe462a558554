import { definePages } from '@/kit/pages'

/** Placeholders for pages that the tab links to. A feature that defines the same route replaces its row. */
const pages = definePages({
  'pages/home/userCar/carSetting': { title: 'vehicle.settings' },
  'pages/home/userCar/historyCourse': { title: 'vehicle.trips' },
  'pages/home/userCar/pastTrip': { title: 'app.appTip33' },
  'pages/baseInfo/carMessage/carMessage': { title: 'app.vehicleMessages' },
  'pages/baseInfo/setDeviceFence/setDeviceFence': { title: 'common.fence' },
  'pages/baseInfo/deviceDetail/upgradeList': { title: 'app.upgrade' },
  'pages/baseInfo/nfc/list': { title: 'vehicle.cards' },
  'pages/teamRide/teamMap': { title: 'app.teamRiding' },
  'pages/raceCenter/index': { title: 'vehicle.races' },
  'pages/ridingReport/ridingReport': { title: 'vehicle.rideReport' },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    vehicleLinked: typeof pages
  }
}
