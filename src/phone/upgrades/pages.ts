import { definePages } from '@/kit/pages'
import type { OtaTask } from '@/phone/core/vehicleRecords'

const pages = definePages({
  'pages/baseInfo/deviceDetail/upgradeList': {
    title: 'app.upgrade',
    page: () => import('./firmware/UpgradeListPage.vue'),
  },
  'pages/baseInfo/deviceDetail/upgradeState': {
    title: 'app.upgrade',
    page: () => import('./firmware/UpgradeStatePage.vue'),
  },
  'pages/instrumentUpgrade/instrumentUpgrade': {
    title: 'upgrades.instrument',
    page: () => import('./instrument/InstrumentUpgradePage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    upgrades: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/baseInfo/deviceDetail/upgradeState': {
      receives: { setData: [task: OtaTask] }
      sends: { updated: [] }
    }
  }
}
