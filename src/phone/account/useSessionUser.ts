import { ref } from 'vue'
import type { DataRecord } from '@/kit/data'
import { useLatest } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'
import { getUserInfo } from './api'

export interface ShownUser {
  nickName: string
  /** Undefined while the first avatar downloads, "" where there is none. */
  imgSrc?: string
}

/** The name and avatar of who is logged in: from the phone at once, then from the back-end. */
export function useSessionUser() {
  /** Null: nobody is logged in. */
  const userData = ref<ShownUser | null>(null)
  const latestAvatar = useLatest({ subject: () => UserUtil.get()?.userId })
  const latestProfile = useLatest({ subject: () => UserUtil.get()?.userId })

  async function showSavedUser(): Promise<void> {
    const isLatest = latestAvatar.start()
    const user = UserUtil.get()
    const needsDownload = user && !user.userImgLocal && user.userId && user.userImg
    // The picture that is shown stays until the download has ended.
    const imgSrc = needsDownload ? userData.value?.imgSrc : (user?.userImgLocal ?? '')
    userData.value = user ? { nickName: user.nickName, imgSrc } : null
    if (!needsDownload) return
    const path = await UserUtil.ensureAvatarPath(user.userId)
    // Some hosts let a page show their pictures, but not download them.
    if (isLatest() && userData.value) userData.value.imgSrc = path ?? user.userImg
  }

  /** Merges the back-end's record into the session, and returns it. */
  async function refreshUser(): Promise<DataRecord> {
    const isLatest = latestProfile.start()
    const profile = await getUserInfo()
    const user = UserUtil.get()
    if (user && isLatest()) {
      UserUtil.save({ ...user, ...profile })
      void showSavedUser()
    }
    return profile
  }

  return { userData, showSavedUser, refreshUser }
}
