/*
 * Puts the home store together from parts that are built separately but work on the same vehicle
 * records. The live questions write to those records, the polling repeats the questions, and the
 * choice of a vehicle starts a polling pass of its own.
 */
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { systemInfo } from '@/kit/system'
import { settings } from '@/phone/core/settings'
import { communityState } from './community'
import { unreadCounters } from './counters'
import { currentCar } from './currentCar'
import { liveData } from './live'
import { defaultPicture } from './pictures'
import { polling } from './polling'
import { riderPosition } from './position'
import { themeState } from './theme'
import { vehicleRecords } from './vehicle'

/** What several pages show at once: the rider's current vehicle, live, and what surrounds it. */
export const useHome = defineStore('home', () => {
  const vehicle = vehicleRecords()
  // Held back from the store, like resetCounters below: pages get resetAppData, which clears
  // vehicle and counters together.
  const { forgetVehicle, ...records } = vehicle
  const { resetCounters, ...counters } = unreadCounters()
  const live = liveData(vehicle)

  function resetAppData(): void {
    forgetVehicle()
    resetCounters()
  }

  // initAppData goes first, because the live questions read the current vehicle as they start and
  // would otherwise find none on the first pass.
  const loop = polling([
    vehicle.initAppData,
    live.getCurrCarRealTimeData,
    counters.getCurrCarAlarmMsg,
    live.getCurrCarOtaData,
    live.getTerParamVal,
    counters.getMessageCenterMsg,
    counters.getFeedbackMsg,
  ])

  return {
    appModel: settings.appModel,
    platform: computed(() => (systemInfo().os === 'ios' ? 'ios' : 'android')),
    amapApiKey: settings.amapApiKey,
    amapWebKey: settings.amapWebKey,
    ...themeState(),
    ...records,
    ...defaultPicture(),
    ...counters,
    ...live,
    ...currentCar(vehicle, resetAppData, loop.loopGetData),
    ...loop,
    ...riderPosition(),
    ...communityState(),
    resetAppData,
  }
})
