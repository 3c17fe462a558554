/*
 * Registers the garage's pages by path, each with the key of its title and a function that imports
 * its component. A page's code is therefore loaded when that function is called, not along with
 * this table. The module declarations at the end merge into interfaces of other modules and tell
 * the type checker about the table, the messages that some pages receive and two events on the
 * bus. They add nothing at run time.
 */
import type { DataRecord } from '@/kit/data'
import { definePages } from '@/kit/pages'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'

const pages = definePages({
  'pages/baseInfo/myGarage/myGarage': {
    title: 'app.myGarage',
    pullDown: true,
    page: () => import('./GaragePage.vue'),
  },
  'pages/baseInfo/deviceDetail/deviceDetail': {
    title: 'garage.vehicleInfo',
    page: () => import('./DeviceDetailPage.vue'),
  },
  'pages/baseInfo/bindingVehicles/bindingVehicles': {
    title: 'common.bind_car1',
    page: () => import('./binding/BindPage.vue'),
  },
  'pages/baseInfo/bindingVehicles/confirmBind': {
    title: 'app.confirmBinding',
    page: () => import('./binding/ConfirmBindPage.vue'),
  },
  'pages/baseInfo/bindingVehicles/confirmUnbind': {
    title: 'common.unbind_car1',
    page: () => import('./binding/UnbindPage.vue'),
  },
  'pages/home/userCar/carDetail': {
    title: 'app.carDetail',
    page: () => import('./details/CarDetailPage.vue'),
  },
  'pages/home/userCar/maintainTips': {
    title: 'app.carDetail',
    page: () => import('./details/MaintenancePage.vue'),
  },
  'pages/baseInfo/allModels/allModels': {
    title: 'app.appTip37',
    page: () => import('./models/AllModelsPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    garage: typeof pages
  }
}

/**
 * The paths are written out again here, so a path that changes in the table above has to change
 * here as well.
 */
declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/baseInfo/myGarage/myGarage': { receives: { transmitData: [row: { fieldName?: string }] } }
    '/pages/baseInfo/bindingVehicles/confirmBind': { receives: { setDetail: [car: CarBaseInfo] } }
    '/pages/home/userCar/maintainTips': { receives: { setData: [{ maintainInfos?: DataRecord[] }] } }
  }
}

declare module '@/kit/bus' {
  interface BusEvents {
    BIND_CAR_SUCCESS: []
    /**
     * The VIN tells listeners which vehicle has gone; the event for a new one carries nothing.
     */
    UNBIND_CAR_SUCCESS: [carVin: string]
  }
}
