import { t } from '@/kit/text'
import { getUserProtocol } from '@/community/api/agreements'
import { open } from '@/community/core/routes'

export type AgreementType = 'agreement' | 'privacy'

/** The ids and names of the user agreement and the privacy policy. */
export async function loadAgreements(): Promise<Record<AgreementType, { id: string; name: string }>> {
  const [agreement, privacy] = await getUserProtocol()
  return {
    agreement: { id: agreement?.id ?? '', name: agreement?.name || t('agreement.agreement') },
    privacy: { id: privacy?.id ?? '', name: privacy?.name || t('agreement.privacy') },
  }
}

/** Without an id, the page looks it up. */
export async function openAgreement(type: AgreementType, id?: string): Promise<void> {
  await open('/user/login-reg/user-protocol', { query: { type, id } })
}
