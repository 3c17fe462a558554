import { definePages } from '@/community/app'

export default definePages({
  'packageB/address/address': () => import('./addresses/AddressListPage.vue'),
  'packageB/address/addressManage': () => import('./addresses/AddressFormPage.vue'),
  'packageB/coupon-page/coupon': () => import('./coupons/CouponCentrePage.vue'),
  'packageB/coupon-page/mycoupon': () => import('./coupons/MyCouponsPage.vue'),
  'packageC/coupon-page/coupon': () => import('./coupons/CouponCentrePage.vue'),
  'packageC/coupon-page/mycoupon': () => import('./coupons/MyCouponsPage.vue'),
})
