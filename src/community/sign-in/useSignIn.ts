import { computed, reactive, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { useAction } from '@/kit/state'
import { type Reward, signnow } from '@/community/api/signIn'
import { useSession } from '@/community/store'
import { rewardLines } from './model'

const ALREADY_SIGNED = '今日已签到'

/** Today's sign-in. `onSettled` also runs after a failure: a request may have counted though its response was lost. */
export function useSignIn(onSettled: () => unknown) {
  const session = useSession()
  const allreadysign = ref(false)
  const rewards = ref<Reward[]>([])
  const isRewardShown = ref(false)

  const isSigned = computed(() => allreadysign.value || session.userInfo.qiandao)

  const sign = useAction(async () => {
    if (isSigned.value) return
    try {
      const jifen = await signnow()
      allreadysign.value = true
      rewards.value = rewardLines(jifen ?? [])
      isRewardShown.value = jifen !== undefined
    } catch (reason) {
      allreadysign.value = failureText(reason) === ALREADY_SIGNED
      throw reason
    } finally {
      onSettled()
    }
  })

  return reactive({ isSigned, rewards, isRewardShown, sign })
}
