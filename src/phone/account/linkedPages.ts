/*
 * Registers page paths with a title but no component, adds the table to PageTables and describes
 * the messages that three of the pages receive. The two module augmentations merge into existing
 * interfaces and serve type checking alone, while the default export carries the titles at run
 * time.
 */
import type { DataRecord } from '@/kit/data'
import { definePages } from '@/kit/pages'
import type { MenuRow } from './useMenu'

/** Placeholders for the pages that login and the me tab link to. A built page's own entry replaces its placeholder. */
const pages = definePages({
  'pages/login/thirdPartyLogin': { title: '' },
  'pages/baseInfo/firstSetPwd/firstSetPwd': { title: 'app.setPassword' },
  'pages/baseInfo/forgotPassword/forgotPassword': { title: 'app.forgotPassword' },
  'pages/baseInfo/explanatoryText/explanatoryText': { title: '' },
  'pages/baseInfo/personalInformation/personalInformation': { title: 'app.personalInformation' },
  'pages/baseInfo/accountSecurity/accountSecurity': { title: 'app.accountSecurity' },
  'pages/baseInfo/systemSettings/systemSettings': { title: 'app.systemSettings' },
  'pages/home/userPage/messageCenter': { title: 'app.userPage.message' },
  'pages/home/userPage/messageDetail': { title: 'app.userPage.message' },
  'pages/webview/webview2': { title: 'tab.community' },
})
export default pages

/**
 * The key differs from `account` in pages.ts, so both tables can merge into PageTables although
 * they share paths.
 */
declare module '@/phone/core/routes' {
  interface PageTables {
    accountLinked: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/login/thirdPartyLogin': { receives: { transmitData: [account: DataRecord] } }
    '/pages/baseInfo/explanatoryText/explanatoryText': { receives: { transmitData: [row: MenuRow] } }
    '/pages/home/userPage/messageDetail': { receives: { transmitData1: [message: { msgId: string }] } }
  }
}
