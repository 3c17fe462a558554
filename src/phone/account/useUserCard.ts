import { computed, ref } from 'vue'
import { onShow } from '@/kit/pages'
import { useLatest, useRecord } from '@/kit/state'
import { showCommunity } from '@/phone/community-host'
import { type AppUser, UserUtil } from '@/phone/core/http'
import { usePollingStore } from '@/phone/store/polling'
import { getCurrentUserInfoWithAgr, getUserInfo } from './api'

export interface ShownUser {
  nickName: string
  /** Undefined while the avatar downloads, "" where there is none. */
  imgSrc?: string
}

/** Who is logged in, as the me tab shows it: from the phone at once, then from the back-end. */
export function useUserCard() {
  const polling = usePollingStore()
  /** Null: nobody is logged in. */
  const userData = ref<ShownUser | null>(null)
  const counters = useRecord(getCurrentUserInfoWithAgr, { quiet: true })
  const latestAvatar = useLatest({ subject: () => UserUtil.get()?.userId })
  const latestProfile = useLatest({ subject: () => UserUtil.get()?.userId })

  async function showUser(user: AppUser): Promise<void> {
    const isLatest = latestAvatar.start()
    const needsDownload = !user.userImgLocal && user.userId && user.userImg
    userData.value = {
      nickName: user.nickName,
      imgSrc: needsDownload ? undefined : (user.userImgLocal ?? ''),
    }
    if (!needsDownload) return
    const path = await UserUtil.ensureAvatarPath(user.userId)
    if (isLatest() && userData.value) userData.value.imgSrc = path ?? ''
  }

  async function refreshUser(): Promise<void> {
    const isLatest = latestProfile.start()
    const profile = await getUserInfo()
    const user = UserUtil.get()
    if (!user || !isLatest()) return
    UserUtil.save({ ...user, ...profile })
    await showUser(UserUtil.get() ?? user)
  }

  onShow(() => {
    const user = UserUtil.get()
    if (!user) {
      userData.value = null
      return
    }
    void showUser(user)
    // The saved user stays on screen if the request fails.
    refreshUser().catch(() => {})
    if (showCommunity) void counters.reload()
    polling.loopGetData()
  })

  return { userData, agrUserInfo: computed(() => counters.data) }
}
