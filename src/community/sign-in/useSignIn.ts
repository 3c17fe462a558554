import dayjs, { type Dayjs } from 'dayjs'
import { computed, reactive, ref, shallowRef } from 'vue'
import { failureText } from '@/kit/failure'
import { serviceClock } from '@/kit/serviceTime'
import { settle, useAction } from '@/kit/state'
import { type Reward, signnow } from '@/community/api/signIn'
import { siteWord } from '@/community/core/siteWords'
import { useSession } from '@/community/store'
import { rewardLines } from './model'

const ALREADY_SIGNED = '今日已签到'
const SUNDAY = 7

const today = () => dayjs(serviceClock())

/** Today's sign-in. `onSettled` also runs after a failure. */
export function useSignIn(onSettled: () => unknown) {
  const session = useSession()
  const now = shallowRef(today())
  const signedAt = shallowRef<Dayjs>()
  const rewards = ref<Reward[]>([])
  const isRewardShown = ref(false)

  const isSigned = computed(() => signedAt.value?.isSame(now.value, 'day') || session.userInfo.qiandao)
  /** 1 for Monday. */
  const weekday = computed(() => now.value.day() || SUNDAY)

  /** To be called whenever the page shows: behind the phone's other tabs it can stay open for days. */
  const checkDate = (): void => void (now.value = today())

  async function isSignedForBackend(): Promise<boolean> {
    await session.updateUserInfo()
    return session.userInfo.qiandao
  }

  const sign = useAction(async () => {
    // Midnight may have passed while the page showed.
    checkDate()
    if (isSigned.value) return
    try {
      const jifen = await settle({ name: 'sign-in', send: signnow, isDone: isSignedForBackend })
      signedAt.value = now.value
      rewards.value = rewardLines(jifen ?? [])
      isRewardShown.value = jifen !== undefined
    } catch (reason) {
      if (failureText(reason) === siteWord(ALREADY_SIGNED)) signedAt.value = now.value
      throw reason
    } finally {
      onSettled()
    }
  })

  return reactive({ isSigned, weekday, rewards, isRewardShown, checkDate, sign })
}
