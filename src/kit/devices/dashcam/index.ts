import { WITH_STAND_INS } from '@/kit/standIns'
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

/** A function, since the bundler never drops a spread that runs at once. */
const methods = () => ({
  ...networkMethods,
  ...thumbnailMethods,
  ...albumMethods,
  ...scannerMethods,
  ...playerMethods,
})

export type DashcamMethod = keyof ReturnType<typeof methods>
export const dashcamMethodNames = (): string[] => Object.keys(methods())

if (WITH_STAND_INS) provideModule(DASHCAM_MODULE, methods())
