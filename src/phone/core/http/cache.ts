import { phoneStorage } from '@/kit/storage'

/** How the keys begin whose values can't be loaded again, and so survive clearing the cache. */
const KEPT_KEYS = [
  // Settings
  'ENV',
  'DevBaseUrl_',
  'CURRENT_LANG',
  'AI_CONFIG',
  'CommunityOptions',
  'community_local_address',
  // Reports that haven't been sent yet
  'DashboardVersionInfoStr',
  'instrumentUpload_',
  '_trk',
  // The rider's own: the dash cam's session and files, a picture for sharing, addresses, a complaint that wasn't sent
  'lf_dvr_',
  'course_share_customize_bg_img',
  'addressBook/',
  'feedback_text_',
  // Key cards that still open a vehicle
  'keyCards/',
]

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
  /** Clears the cache. The session lies in the protected store and stays. */
  delAll(): void {
    phoneStorage
      .keys()
      .filter((key) => !KEPT_KEYS.some((start) => key.startsWith(start)))
      .forEach(phoneStorage.remove)
  },
}
