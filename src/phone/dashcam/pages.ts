/*
 * Maps the dash cam's routes to their title keys, layout options and components; a component is
 * imported when its `page` function is called.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/dvr/index': { title: 'dvr.title', bar: 'none', page: () => import('./connect/ConnectPage.vue') },
  'pages/dvr/scan': {
    title: 'dvr.scan',
    bar: 'none',
    scroll: false,
    page: () => import('./scan/ScanPage.vue'),
  },
  'pages/dvr/deviceFiles': {
    title: 'dvr.device.title',
    bar: 'none',
    scroll: false,
    page: () => import('./device/DeviceFilesPage.vue'),
  },
  'pages/dvr/localFiles': {
    title: 'dvr.local.title',
    scroll: false,
    page: () => import('./local/LocalFilesPage.vue'),
  },
  'pages/dvr/videoPlayer': {
    title: 'dvr.player.title',
    bar: 'none',
    scroll: false,
    page: () => import('./player/VideoPlayerPage.vue'),
  },
  'pages/dvr/settings': { title: 'dvr.settings', page: () => import('./settings/SettingsPage.vue') },
})
export default pages

/**
 * Merges this table's type into the interface of the routes module, so the route names are known
 * to the compiler; it has no effect at run time.
 */
declare module '@/phone/core/routes' {
  interface PageTables {
    dashcam: typeof pages
  }
}
