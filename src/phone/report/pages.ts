/*
 * Declares the report's two pages, whose components are imported only when their loader is called,
 * and widens the app's own types by declaration merging: the table of routes gains these pages,
 * and the message channels gain the offers that the popup receives.
 */
import { definePages } from '@/kit/pages'
import type { Offer } from '@/phone/ui/offers/offers'

const pages = definePages({
  'pages/ridingReport/ridingReport': {
    title: 'report.title',
    bar: 'none',
    barText: 'white',
    background: '#070c27',
    scroll: false,
    page: () => import('./ReportPage.vue'),
  },
  'pages/popup/ridingReportPopup': { overlay: true, page: () => import('./ReportPopupPage.vue') },
})
export default pages

/** An offer names the period of its report. */
export type ReportOfferRow = Offer & { year?: string; period?: string; type?: string }

declare module '@/phone/core/routes' {
  interface PageTables {
    report: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/popup/ridingReportPopup': {
      receives: { 'ridingReportPopup:setData': [{ data: ReportOfferRow[]; terminalId?: string }] }
    }
  }
}
