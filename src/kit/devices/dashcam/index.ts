import { provideModule } from '../nativeModules'
import { albumMethods } from './album'
import { networkMethods } from './network'
import { playerMethods } from './player'
import { scannerMethods } from './scanner'
import { thumbnailMethods } from './thumbnails'
import './texts'

export { dashcamEvents } from './method'

/** The dash cam's native plug-in. Importing this file provides its simulation. */
export const DASHCAM_MODULE = 'LTDvrWifi'

const methods = {
  ...networkMethods,
  ...thumbnailMethods,
  ...albumMethods,
  ...scannerMethods,
  ...playerMethods,
}

export type DashcamMethod = keyof typeof methods
export const DASHCAM_METHODS = Object.keys(methods)

provideModule(DASHCAM_MODULE, methods)
