/*
 * Defines the routes of the address list and its form, and adds their types to the shared route
 * and message tables, so that the compiler knows them elsewhere.
 */
import { definePages } from '@/kit/pages'
import type { Address } from './model'

const pages = definePages({
  'pages/home/userPage/addressManage': {
    title: 'addresses.title',
    // The component is loaded only when this function is called.
    page: () => import('./AddressListPage.vue'),
  },
  'pages/home/userPage/addressForm': { title: 'addresses.add', page: () => import('./AddressFormPage.vue') },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    addresses: typeof pages
  }
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/home/userPage/addressForm': { receives: { setData: [address: Address] } }
  }
}
