/*
 * Sets up the example pages for the dashcam. Most of them start with `knownCamera` in the phone's
 * storage, so that the app finds a camera it was connected to before, and the player also gets a
 * recording from the world.
 */
import type { Examples, Scene } from '../examples'
import { CAMERA_PATH, fileRecord, FIRMWARE } from '../outside/dashcam'
import { dashcam, HOTSPOT } from '../world/dashcam'

/** The phone's storage after an earlier connection. The camera itself is `outside/dashcam.ts`. */
export const knownCamera = ({ origin }: Pick<Scene, 'origin'>) => ({
  lf_dvr_session: { serverUrl: origin + CAMERA_PATH, ssid: HOTSPOT.ssid, fwVersion: FIRMWARE },
})

/**
 * Takes the first recording in the list. If there is none, the query is empty and the player opens
 * without a file.
 */
function newestRecording({ world }: Scene): Record<string, string | number> {
  const [file] = dashcam(world).recordings.map(fileRecord)
  return file ? { url: file.url, name: file.name, duration: file.duration_ms } : {}
}

export const examples: Examples = {
  'pages/dvr/index': [{}, { name: 'connected', storage: knownCamera }],
  'pages/dvr/scan': { shows: ['loading'] },
  'pages/dvr/deviceFiles': [
    { storage: knownCamera },
    { name: 'selecting', storage: knownCamera, taps: ['dvr.manage'] },
  ],
  'pages/dvr/videoPlayer': { storage: knownCamera, query: newestRecording },
  'pages/dvr/settings': { storage: knownCamera },
}
