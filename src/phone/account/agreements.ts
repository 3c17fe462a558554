/*
 * Lists the agreements by text key and code, and opens the page that shows one of them.
 */
import { t } from '@/kit/text'
import { open } from '@/phone/core/routes'

const AGREEMENT_PAGE = '/pages/baseInfo/explanatoryText/explanatoryText'

export const agreementList = [
  { fieldName: 'app.userManual', fieldCode: 'APP_USER_AGREEMENT' },
  { fieldName: 'app.privacyAgreement', fieldCode: 'APP_PRIVACY_POLICY' },
]

/** Opens the agreement at this index. */
export function agreementDetail(index: number): void {
  // An index outside the list opens nothing.
  const agreement = agreementList[index]
  if (!agreement) return
  const { fieldName, fieldCode } = agreement
  // The name is translated only now, so it follows the language in use when the page opens.
  void open(AGREEMENT_PAGE, {
    query: { fieldCode },
    messages: { transmitData: { fieldName: t(fieldName), fieldCode } },
  })
}
