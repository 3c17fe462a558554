import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { asRecord, type DataRecord } from '@/kit/data'
import { DASHCAM_MODULE, type DashcamMethod } from '@/kit/devices/dashcam'
import { type NativeMethod, provideModule } from '@/kit/devices/nativeModules'
import { resetPhone } from '@/kit/devices/simulation'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import './texts'

export const SERVER = 'http://192.168.169.1'

/** Gives the phone a plug-in with only these methods; each calls back once with what it returns. */
export function givePlugin(methods: Partial<Record<DashcamMethod, (options: DataRecord) => unknown>>): void {
  const entries = Object.entries(methods).map(([name, run]): [string, NativeMethod] => [
    name,
    async (options, done) => done(await run(asRecord(options))),
  ])
  provideModule(DASHCAM_MODULE, Object.fromEntries(entries))
}

export const never = (): Promise<never> => new Promise(() => {})

/** Every test starts on a new phone without the plug-in, and logs nothing. */
export function useNewPhone(): void {
  beforeEach(async () => {
    await openProtectedStorage()
    resetPhone()
    phoneStorage.clear()
    setActivePinia(createPinia())
    givePlugin({})
    vi.spyOn(console, 'log').mockImplementation(() => {})
    vi.spyOn(console, 'warn').mockImplementation(() => {})
  })
  afterEach(() => void vi.useRealTimers())
}
