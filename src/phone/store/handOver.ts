/*
 * Builds the payloads that hand a vehicle from one page to another, and registers both messages so
 * that sender and receiver share their types. Those types are derived from the functions' return
 * values, so a field added to a payload appears in them at once.
 */
import type { CarBaseInfo, CarDetailInfo, CarModalConfig } from '@/phone/core/vehicleRecords'

declare module '@/kit/pages/messages' {
  interface CommonMessages {
    getCarVin: [CarVinPayload]
    getCarUuid: [CarUuidPayload]
  }
}

/** The payload of `getCarVin`, which `jumpPage` sends to the page that it opens. */
export type CarVinPayload = ReturnType<typeof carVinPayload>

export function carVinPayload({
  carVin,
  carAppearanceUrls,
  carModelName,
  nickName,
  terminalId,
}: CarBaseInfo) {
  // `previewImg` and `carImg` carry the same picture.
  return {
    carVin,
    previewImg: carAppearanceUrls,
    carImg: carAppearanceUrls,
    carModelName,
    nickName,
    terminalId,
  }
}

/** The payload of `getCarUuid`, sent along with `getCarVin`. */
export type CarUuidPayload = ReturnType<typeof carUuidPayload>

export function carUuidPayload(car: CarBaseInfo, details: CarDetailInfo, model: CarModalConfig) {
  // The spread comes first so that the real model name can replace the one from `carVinPayload`;
  // an empty one falls back to it. Flags that the model leaves out become false.
  return {
    ...carVinPayload(car),
    carModelName: car.carModelNameReal || car.carModelName,
    carModelId: car.carModelId,
    carUuid: car.carUuid,
    carAppearanceName: car.carAppearanceName,
    webServiceResidue: details.webServiceResidue,
    unlockedStateFlag: model.bluetAutomaticSwitchLock ?? false,
    bluetFindCarFlag: model.bluetFindCar ?? false,
    remoteLightFlag: model.remoteLight ?? false,
    noviceModeFlag: model.noviceMode ?? false,
    ejectionTimeFlag: model.ejectionTime ?? false,
    maxDipAngleFlag: model.maxDipAngle ?? false,
    maxBreakpressureFlag: model.maxBreakpressure ?? false,
    projectionNavigationFlag: model.projectionNavigation ?? false,
  }
}
