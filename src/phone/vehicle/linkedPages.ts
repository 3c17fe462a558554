import { definePages } from '@/kit/pages'

/** Placeholders for pages that the tab links to. A feature that defines the same route replaces its row. */
const pages = definePages({
  'pages/home/userCar/helpPushList': { title: 'vehicle.pushHelp' },
  'pages/home/userCar/historyCourse': { title: 'vehicle.trips' },
  'pages/home/userCar/pastTrip': { title: 'app.appTip33' },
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
