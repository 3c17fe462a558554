import { defineStore } from 'pinia'
import { computed, reactive, ref, shallowRef, toRefs } from 'vue'
import { bus } from '@/kit/bus'
import { asText } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { phoneStorage } from '@/kit/storage'
import { protectedStorage } from '@/kit/storage/protected'
import type { DvrQrTarget } from './connect/qr'
import { normalizeCameraStatus } from './media/model'

export const CONNECT = { UNKNOWN: 0, CONNECTED: 1, CONNECTING: 2, FAILED: 3, DISCONNECTED: 4 } as const
export type ConnectStatus = (typeof CONNECT)[keyof typeof CONNECT]

const SESSION_KEY = 'lf_dvr_session'

const readSession = record({
  serverUrl: text,
  ssid: text,
  password: text,
  wifiName: text,
  fwVersion: text,
  cameraStatus: normalizeCameraStatus,
})
export type DvrSession = ReturnType<typeof readSession>

function loadSession(): DvrSession {
  const stored = readSession(phoneStorage.get(SESSION_KEY))
  const password = stored.ssid && asText(protectedStorage.get(SESSION_KEY))
  return { ...stored, password, wifiName: stored.wifiName || stored.ssid }
}

/** The one dash cam that the app knows. It is remembered across launches; the connection's state is not. */
export const useDvrStore = defineStore('dvr', () => {
  const session = reactive(loadSession())
  const connectStatus = ref<ConnectStatus>(CONNECT.UNKNOWN)
  /** A scanned target on its way from the scan page to the connect page. */
  const pendingConnection = shallowRef<DvrQrTarget>()
  /** The camera that was put into playback mode and hasn't confirmed since that it records. */
  const playbackCamera = ref<string>()

  /** Changes the given fields. A new `ssid` also becomes the name that is shown. */
  function setSession(changes: Partial<DvrSession>): void {
    const wifiName = changes.wifiName ?? (changes.ssid || session.wifiName)
    const { password, ...plain } = Object.assign(session, readSession({ ...session, ...changes, wifiName }))
    phoneStorage.set(SESSION_KEY, plain)
    protectedStorage.set(SESSION_KEY, password)
  }

  function reset(): void {
    connectStatus.value = CONNECT.DISCONNECTED
    playbackCamera.value = undefined
    Object.assign(session, readSession({}))
    phoneStorage.remove(SESSION_KEY)
    protectedStorage.remove(SESSION_KEY)
  }

  return {
    ...toRefs(session),
    connectStatus,
    pendingConnection,
    playbackCamera,
    /** Tells cameras apart: they all have the same address. */
    cameraId: computed(() => session.ssid || session.serverUrl),
    isConnected: computed(() => connectStatus.value === CONNECT.CONNECTED && session.serverUrl !== ''),
    hasFrontCamera: computed(() => session.cameraStatus.includes('front')),
    hasRearCamera: computed(() => session.cameraStatus.includes('rear')),
    setSession,
    setWifiName: (wifiName: string) => setSession({ wifiName }),
    setFwVersion: (fwVersion: string) => fwVersion === session.fwVersion || setSession({ fwVersion }),
    setCameraStatus: (cameras: unknown) => setSession({ cameraStatus: normalizeCameraStatus(cameras) }),
    reset,
  }
})

// The next rider has a dash cam of their own.
bus.on('USER_LOGIN_OUT', (_, isByChoice) => isByChoice && useDvrStore().reset())
