import { phoneStorage } from '@/kit/storage'
import { saveUser } from './session'

/** These keys are settings, so they survive clearing the cache. */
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
  /** Clears the cache and removes the saved user. */
  delAll(): void {
    phoneStorage
      .keys()
      .filter((key) => !isSetting(key))
      .forEach(phoneStorage.remove)
    saveUser()
  },
}
