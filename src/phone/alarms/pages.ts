/*
 * Registers the alarm list, the alarm map and the fence page, and adds their paths and messages to
 * the app's shared types. Each component is imported only when its page is needed.
 */
import { definePages } from '@/kit/pages'
import type { AlarmMessage } from './model'

const pages = definePages({
  'pages/baseInfo/carMessage/carMessage': {
    title: 'app.vehicleMessages',
    pullDown: true,
    page: () => import('./AlarmListPage.vue'),
  },
  'pages/baseInfo/carMessage/alarmLocation': {
    title: 'app.alarmLocation',
    scroll: false,
    page: () => import('./AlarmLocationPage.vue'),
  },
  'pages/baseInfo/setDeviceFence/setDeviceFence': {
    title: 'common.fence',
    page: () => import('./fence/FencePage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    alarms: typeof pages
  }
}

/**
 * The alarm map is handed its alarm through `setData`; the fence page reports a stored fence with
 * `saveEvent`, which carries nothing.
 */
declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/baseInfo/carMessage/alarmLocation': { receives: { setData: [alarm: AlarmMessage] } }
    '/pages/baseInfo/setDeviceFence/setDeviceFence': { sends: { saveEvent: [] } }
  }
}
