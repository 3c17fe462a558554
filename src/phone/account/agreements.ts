import { t } from '@/kit/text'
import { open } from '@/phone/core/routes'
import type { MenuRow } from './useMenu'

const AGREEMENT_PAGE = '/pages/baseInfo/explanatoryText/explanatoryText'

export const agreementList = [
  { fieldName: 'app.userManual', fieldCode: 'APP_USER_AGREEMENT' },
  { fieldName: 'app.privacyAgreement', fieldCode: 'APP_PRIVACY_POLICY' },
]

/** Opens the agreement at this index. */
export function agreementDetail(index: number): void {
  const agreement = agreementList[index]
  if (!agreement) return
  const transmitData: MenuRow = { ...agreement, fieldName: t(agreement.fieldName), routerSrc: AGREEMENT_PAGE }
  void open(AGREEMENT_PAGE, { messages: { transmitData } })
}
