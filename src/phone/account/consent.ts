import { type Ref, ref } from 'vue'
import { confirm } from '@/kit/feedback'
import { open } from '@/kit/pages'
import { t } from '@/kit/text'

const AGREEMENT_PAGE = '/pages/baseInfo/explanatoryText/explanatoryText'

export const agreementList = [
  { fieldName: 'app.userManual', fieldCode: 'APP_USER_AGREEMENT' },
  { fieldName: 'app.privacyAgreement', fieldCode: 'APP_PRIVACY_POLICY' },
]

export interface Consent {
  /** The rider has accepted the agreements; every login page asks anew. */
  protocolCheck: Ref<boolean>
  /** Asks for what was overlooked; yes ticks the box. */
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

/** Opens one of the agreements by its place in the list. */
export function agreementDetail(index: number): void {
  const agreement = agreementList[index]
  if (!agreement) return
  const transmitData = { ...agreement, fieldName: t(agreement.fieldName), routerSrc: AGREEMENT_PAGE }
  void open(AGREEMENT_PAGE, { messages: { transmitData } })
}
