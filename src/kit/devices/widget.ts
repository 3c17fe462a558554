import { asRecord, asText, parseJson } from '@/kit/data'
import { WITH_STAND_INS } from '@/kit/standIns'
import { protectedStorage } from '@/kit/storage/protected'
import { localTexts } from '@/kit/storage/browserStorage'
import { systemInfo } from '@/kit/system'
import { type NativeModule, nativeModule, provideModule } from './nativeModules'
import { simulation } from './simulation'

type Preferences = Record<string, string>

const place = (file: string): string => `preferences:${file}`

/** The Android APIs through which the app updates its home-screen widgets. */
export const androidWidgets = {
  /** Private preferences; values named in `secret` are encrypted with a key of the key store. */
  writePreferences(file: string, values: Preferences, options: { secret?: string[] } = {}): void {
    if (!WITH_STAND_INS) return
    const isSecret = ([name]: [string, string]): boolean => !!options.secret?.includes(name)
    const entries = Object.entries(values)
    const open = Object.fromEntries(entries.filter((entry) => !isSecret(entry)))
    localTexts.set(place(file), JSON.stringify(open))
    protectedStorage.set(place(file), Object.fromEntries(entries.filter(isSecret)))
  },

  readPreferences(file: string): Preferences {
    const open = asRecord(parseJson(localTexts.get(place(file)) ?? ''))
    const entries = Object.entries({ ...open, ...asRecord(protectedStorage.get(place(file))) })
    return Object.fromEntries(entries.map(([name, value]) => [name, asText(value)]))
  },

  /** Calls a static operation of a provider class; throws when the phone lacks the class. */
  callProvider(className: string, operation: string): void {
    if (WITH_STAND_INS && simulation.missingModules.includes(className))
      throw new Error(`${className} has no ${operation}`)
  },

  /** Asks one widget to redraw; only a real phone has a home screen that shows it. */
  broadcast(_message: { action: string; className: string }): void {},
}

if (WITH_STAND_INS) {
  provideModule('qv-module', {
    updateWidget(values, done) {
      const { snapshot, config } = asRecord(values)
      const texts = { snapshot: JSON.stringify(snapshot), config: JSON.stringify(config) }
      androidWidgets.writePreferences('qv-module', texts, { secret: ['config'] })
      done({ code: 0 })
    },
  })
}

/** A native module of the iOS app, or undefined when it isn't there. */
export function iosModule(name: string): Partial<NativeModule> | undefined {
  return systemInfo().os === 'ios' ? nativeModule(name) : undefined
}
