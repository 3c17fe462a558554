/*
 * Maps the route paths of the service section to their pages. An entry holds a title key, layout
 * options and a function that imports the page's component, so the table itself loads no page. The
 * two declarations at the end only add types: one merges the table into the app-wide `PageTables`,
 * the other states which messages a page exchanges with the one that opened it. They leave nothing
 * at runtime, so no payload is checked there.
 */
import { definePages } from '@/kit/pages'
import type { FeedbackRecord, FeedbackType } from './feedback/model'
import type { DocumentRecord } from './help/model'
import type { CarModelRecord } from './models/api'
import type { ServiceOrder } from './orders/model'
import type { ShopRecord } from './shops/model'
import type { WorkOrder } from './work-orders/model'

/**
 * Some of these paths are repeated in `PageChannels` below with a leading slash, so a renamed
 * route has to be changed in both places.
 */
const pages = definePages({
  'pages/home/servePage/servePage': {
    title: 'app.service',
    bar: 'none',
    // The import runs when the function is called, not when the table is built; a static import
    // would pull the component in together with the table.
    page: () => import('./dealers/ServicePage.vue'),
  },

  'pages/home/servePage/shopList': {
    title: 'app.shopQuery',
    scroll: false,
    page: () => import('./shops/ShopListPage.vue'),
  },
  'pages/baseInfo/storePointMap/storePointMap': {
    title: 'service.storeMap',
    scroll: false,
    page: () => import('./shops/StoreMapPage.vue'),
  },

  'pages/home/servePage/helpDocList': {
    title: 'app.helpDoc',
    scroll: false,
    page: () => import('./help/HelpListPage.vue'),
  },
  'pages/home/servePage/helpDoc': {
    title: '',
    scroll: false,
    barBackground: 'var(--surface)',
    background: 'var(--surface)',
    // The static title is empty; the document arrives as a `DocumentRecord` in the `init` message.
    page: () => import('./help/HelpDocPage.vue'),
  },
  'pages/baseInfo/carSpecification/carSpecification': {
    title: 'app.carSpecification',
    page: () => import('./manuals/ManualsPage.vue'),
  },
  'pages/baseInfo/faultCode/faultCode': {
    title: 'app.faultCodeQuery',
    scroll: false,
    page: () => import('./faults/FaultCodePage.vue'),
  },

  'pages/home/servePage/allModels': {
    title: 'service.models',
    scroll: false,
    page: () => import('./models/ModelListPage.vue'),
  },
  'pages/home/servePage/styleDetail': {
    title: 'service.details',
    page: () => import('./models/StyleDetailPage.vue'),
  },

  'pages/baseInfo/complaint/add': {
    title: 'app.feedbackAndComplaint',
    buttons: [{ text: 'service.history' }],
    // The entry declares only the button's text key; what a tap does isn't decided in this table.
    page: () => import('./feedback/ComplaintFormPage.vue'),
  },
  'pages/baseInfo/complaint/list': {
    title: 'app.feedbackRecord',
    scroll: false,
    page: () => import('./feedback/ComplaintListPage.vue'),
  },
  'pages/baseInfo/complaint/detail': {
    title: 'app.feedbackRecord',
    page: () => import('./feedback/ComplaintDetailPage.vue'),
  },
  'pages/feedback/add': {
    title: 'app.feedbackAndComplaint',
    page: () => import('./feedback/FeedbackFormPage.vue'),
  },
  'pages/feedback/list': {
    title: 'app.feedback.list.title',
    scroll: false,
    page: () => import('./feedback/FeedbackListPage.vue'),
  },
  'pages/feedback/detail': {
    title: 'app.feedback.detail.title',
    pullDown: true,
    // No entry combines `pullDown` with `scroll: false`.
    page: () => import('./feedback/ConversationPage.vue'),
  },

  'pages/baseInfo/workOrder/index': {
    title: 'app.workOrder.title',
    scroll: false,
    page: () => import('./work-orders/WorkOrderListPage.vue'),
  },
  'pages/baseInfo/workOrder/detail': {
    title: 'app.workOrder.detail.title',
    page: () => import('./work-orders/WorkOrderPage.vue'),
  },

  'pages/baseInfo/smartService/smartService': {
    title: 'app.smartService',
    buttons: [{ text: 'app.buyRecord' }],
    pullDown: true,
    page: () => import('./orders/PurchasePage.vue'),
  },
  'pages/baseInfo/smartService/userOrder': {
    title: 'app.myOrder',
    scroll: false,
    page: () => import('./orders/OrderListPage.vue'),
  },
  'pages/baseInfo/smartService/orderDetail': {
    title: 'app.orderDetail',
    page: () => import('./orders/OrderPage.vue'),
  },
  'pages/home/servePage/reverse': {
    title: 'service.reserve',
    page: () => import('./orders/ReservePage.vue'),
  },
})
export default pages

/**
 * `typeof pages` follows the table, so a new entry above needs no edit here.
 */
declare module '@/phone/core/routes' {
  interface PageTables {
    service: typeof pages
  }
}

/**
 * These keys are written by hand and start with a slash, unlike those of the table. A channel
 * whose path is left behind after a rename would describe a page that no longer exists.
 */
declare module '@/kit/pages/messages' {
  // `sends` and `receives` take the view of the page in the key. A message maps to the tuple of
  // its arguments, so `select: [ShopRecord]` carries one shop.
  interface PageChannels {
    '/pages/home/servePage/shopList': { sends: { select: [ShopRecord] } }
    '/pages/baseInfo/storePointMap/storePointMap': {
      /**
       * `viewStore` is optional, so the map page must also cope with a message that names no shop.
       */
      receives: { transmitData: [{ viewStore?: ShopRecord }] }
    }
    '/pages/home/servePage/helpDoc': { receives: { init: [DocumentRecord] } }
    '/pages/home/servePage/styleDetail': { receives: { setData: [style: CarModelRecord] } }
    '/pages/baseInfo/complaint/list': { receives: { setData: [{ typeList: FeedbackType[] }] } }
    '/pages/baseInfo/complaint/detail': { receives: { setData: [{ form: FeedbackRecord }] } }
    '/pages/feedback/list': { receives: { setData: [{ typeList: FeedbackType[] }] } }
    '/pages/feedback/detail': { receives: { setData: [FeedbackRecord] } }
    '/pages/baseInfo/workOrder/detail': { receives: { setData: [WorkOrder] } }
    '/pages/baseInfo/smartService/userOrder': { sends: { selectCar: [carVin: string] } }
    '/pages/baseInfo/smartService/orderDetail': { receives: { setData: [ServiceOrder] } }
    '/pages/home/servePage/reverse': { receives: { setData: [{ spuId: string; modelId: string }] } }
  }
}
