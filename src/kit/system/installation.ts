import { reactive } from 'vue'
import { localTexts } from '@/kit/storage/browserStorage'
import { keepRecord } from '@/kit/storage/keepRecord'

export type ThemeChoice = 'light' | 'dark' | 'system'

export const APP_VERSION = '1.0.0'

/** What an installation of the app keeps for its later starts. The documents inside the app share it. */
export const installation = reactive({
  deviceId: Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join(''),
  /** "" is the browser's. */
  locale: '',
  theme: 'system' as ThemeChoice,
})
keepRecord(installation, localTexts, 'installation')
