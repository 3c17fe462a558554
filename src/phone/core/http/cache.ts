import { phoneStorage } from '@/kit/storage'
import { saveUser } from './session'

/** Where the app talks to and what the community reads isn't cache. */
const isSetting = (key: string): boolean =>
  ['ENV', 'CURRENT_LANG', 'AI_CONFIG', 'community_local_address'].includes(key) ||
  key.startsWith('DevBaseUrl_')

/** Records kept on the phone under the caller's own keys. */
export const cacheUtil = {
  /** Undefined when there is none. */
  get(key: string): unknown {
    const value = phoneStorage.get(key)
    return value === '' ? undefined : value
  },
  set: phoneStorage.set,
  put: phoneStorage.set,
  del: phoneStorage.remove,
  /** The saved user goes as well. */
  delAll(): void {
    phoneStorage
      .keys()
      .filter((key) => !isSetting(key))
      .forEach(phoneStorage.remove)
    saveUser()
  },
}
