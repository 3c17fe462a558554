export { openDocument, saveFile, saveToAlbum } from './album'
export * from './bluetoothKey'
export { copyText, readClipboard } from './clipboard'
export { watchCompass } from './compass'
export { nativeModule, provideModule } from './nativeModules'
export { isAppInstalled, makePhoneCall, openApp, openSettings, openStore } from './otherApps'
export { requestPayment } from './payment'
export {
  ensureChooseImagePermission,
  explainPermission,
  type GuardedOperation,
  type Permission,
  permissionCheck,
  permissions,
} from './permissions'
export { chooseFile, chooseImages, chooseVideo, type PickedFile, type PickedVideo } from './pickers'
export {
  getPosition,
  openMapView,
  type PlaceAddress,
  type Position,
  type PositionOptions,
  provideAddresses,
  watchPosition,
} from './position'
export { push, type PushMessage } from './push'
export { scanCode, type ScanOptions } from './scanner'
export { share, type ShareCard, type ShareContent, type ShareTarget } from './share'
export { carrier, signIn } from './signIn'
