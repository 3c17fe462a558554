import { ref } from 'vue'
import { asRecord } from '@/kit/data'
import { onShow } from '@/kit/pages'
import { type AppUser, UserUtil } from '@/phone/core/http'
import { useHome } from '@/phone/store/home'
import { getCurrentUserInfoWithAgr, getUserInfo, noCounters } from './api'

/** Who is logged in, as the me tab shows it: from the phone at once, then from the back-end. */
export function useUserCard() {
  const home = useHome()
  /** Null: nobody is logged in. */
  const userData = ref<{ nickName: string; imgSrc: string } | null>(null)
  const agrUserInfo = ref(noCounters)

  /** The phone's copy of the face may come when somebody else is logged in. */
  async function showUser(user: AppUser): Promise<void> {
    userData.value = { nickName: user.nickName, imgSrc: user.userImgLocal ?? '' }
    if (user.userImgLocal || !user.userId || !user.userImg) return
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
    if (home.showCommunity) refreshCounters().catch(() => {})
    home.loopGetData()
  })

  return { userData, agrUserInfo }
}
