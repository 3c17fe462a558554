import { definePages } from '@/kit/pages'

/** Where the tab leads to beside the pages that are there: each feature's own row takes its place. */
const pages = definePages({
  'pages/home/userCar/carSetting': { title: 'vehicle.settings' },
  'pages/home/userCar/carDetail': { title: 'app.carDetail' },
  'pages/home/userCar/historyCourse': { title: 'vehicle.trips' },
  'pages/home/userCar/pastTrip': { title: 'app.appTip33' },
  'pages/baseInfo/carMessage/carMessage': { title: 'app.vehicleMessages' },
  'pages/baseInfo/setDeviceFence/setDeviceFence': { title: 'common.fence' },
  'pages/baseInfo/deviceDetail/upgradeList': { title: 'app.upgrade' },
  'pages/baseInfo/nfc/list': { title: 'vehicle.cards' },
  'pages/baseInfo/myGarage/myGarage': { title: 'app.myGarage' },
  'pages/baseInfo/bindingVehicles/bindingVehicles': { title: 'common.bind_car1' },
  'pages/baseInfo/smartService/smartService': { title: 'app.carNetworkingServices' },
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
