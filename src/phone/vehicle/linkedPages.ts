import { definePages } from '@/kit/pages'

/** Placeholders for pages that the tab links to. A feature that defines the same route replaces its row. */
const pages = definePages({
  'pages/home/userCar/helpPushList': { title: 'vehicle.pushHelp' },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    vehicleLinked: typeof pages
  }
}
