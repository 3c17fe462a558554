import { type Ref, ref } from 'vue'
import { confirm } from '@/kit/feedback'
import { t } from '@/kit/text'

export interface Consent {
  /** The rider has accepted the agreements; every login page asks anew. */
  protocolCheck: Ref<boolean>
  /** Asks the rider to accept the agreements; confirming ticks the box. */
  askConsent: () => Promise<boolean>
}

export function useConsent(): Consent {
  const protocolCheck = ref(false)

  async function askConsent(): Promise<boolean> {
    const isGiven = await confirm({
      content: t('app.appTip26'),
      cancelText: t('btn.cancel'),
      confirmText: t('btn.sure'),
    })
    if (isGiven) protocolCheck.value = true
    return isGiven
  }

  return { protocolCheck, askConsent }
}
