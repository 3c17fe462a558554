import { definePages } from '@/community/app'

export default definePages({
  'packageC/points-order/address': () => import('./addresses/AddressListPage.vue'),
  'packageC/points-order/address-manage': () => import('./addresses/AddressFormPage.vue'),
  'packageC/points-order/logistics': () => import('./orders/TracePage.vue'),
})
