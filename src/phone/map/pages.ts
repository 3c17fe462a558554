import { definePages } from '@/kit/pages'

export default definePages({
  'pages/home/userCar/vehicleLocalization': {
    title: 'app.appTip32',
    scroll: false,
    page: () => import('./VehiclePositionPage.vue'),
  },
  'pages/home/userCar/mapSearch': {
    title: 'map.search',
    page: () => import('./PlaceSearchPage.vue'),
  },
})
