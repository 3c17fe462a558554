import { computed } from 'vue'
import { useAction } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { BINDING } from './functions'
import { nextStepText, type Situation } from './model'

/** The button that takes the key's place while there is no vehicle: to log in, to bind one, or to try again. */
export function useNextStep(situation: () => Situation, retry: () => Promise<void>) {
  const nextStep = computed(() => nextStepText(situation()))

  const takeNextStep = useAction(async () => {
    if (situation() === 'failed') await retry()
    else if (UserUtil.isLogin(true)) await open(BINDING)
  })

  return { nextStep, takeNextStep }
}
