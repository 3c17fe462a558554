import { ref } from 'vue'
import { asRecord } from '@/kit/data'
import { onShow } from '@/kit/pages'
import { showCommunity } from '@/phone/community-host'
import { type AppUser, UserUtil } from '@/phone/core/http'
import { usePollingStore } from '@/phone/store/polling'
import { type CommunityCounters, getCurrentUserInfoWithAgr, getUserInfo } from './api'

export interface ShownUser {
  nickName: string
  /** Absent while the picture is on its way, "" where there is none. */
  imgSrc?: string
}

/** Who is logged in, as the me tab shows it: from the phone at once, then from the back-end. */
export function useUserCard() {
  const polling = usePollingStore()
  /** Null: nobody is logged in. */
  const userData = ref<ShownUser | null>(null)
  /** Undefined until the back-end has told. */
  const agrUserInfo = ref<CommunityCounters>()

  /** The phone's copy of the face may come when somebody else is logged in. */
  async function showUser(user: AppUser): Promise<void> {
    const isOnItsWay = !user.userImgLocal && user.userId && user.userImg
    userData.value = { nickName: user.nickName, imgSrc: isOnItsWay ? undefined : (user.userImgLocal ?? '') }
    if (!isOnItsWay) return
    const path = await UserUtil.ensureAvatarPath(user.userId)
    const now = UserUtil.get()
    const isSame = now?.userId === user.userId && now.userImg === user.userImg
    if (isSame && userData.value) userData.value.imgSrc = path ?? ''
  }

  async function refreshUser({ userId }: AppUser): Promise<void> {
    const { code, data } = await getUserInfo()
    const user = UserUtil.get()
    if (code !== 200 || user?.userId !== userId) return
    UserUtil.save({ ...user, ...asRecord(data) })
    await showUser(UserUtil.get() ?? user)
  }

  async function refreshCounters(): Promise<void> {
    agrUserInfo.value = await getCurrentUserInfoWithAgr()
  }

  onShow(() => {
    const user = UserUtil.get()
    if (!user) {
      userData.value = null
      return
    }
    void showUser(user)
    // What the phone has stays when the back-end can't be asked.
    refreshUser(user).catch(() => {})
    if (showCommunity) refreshCounters().catch(() => {})
    polling.loopGetData()
  })

  return { userData, agrUserInfo }
}
