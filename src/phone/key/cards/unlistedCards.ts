import { asList, asText } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { addWalletKey, getNfcKeys, type NfcKey } from './api'

const storageKey = (terminalId: string): string => `keyCards/unlisted/${terminalId}`
const unlistedCards = (terminalId: string): string[] =>
  asList(phoneStorage.get(storageKey(terminalId))).map((uid) => asText(uid))

/** A paired card unlocks the vehicle, but only a listed one can be deleted, and the app may end before it has a name. */
export function keepUnlisted(terminalId: string, cardUid: string): void {
  phoneStorage.set(storageKey(terminalId), [...unlistedCards(terminalId), cardUid])
}

export async function listCard(terminalId: string, cardUid: string, keyName = ''): Promise<void> {
  await addWalletKey({ terminalId, cardUid, keyName: keyName || t('cards.wallet') })
  const others = unlistedCards(terminalId).filter((uid) => uid !== cardUid)
  phoneStorage.set(storageKey(terminalId), others)
}

/** The vehicle's keys. Cards that were paired and never listed are listed first. */
export async function getAllKeys(terminalId: string): Promise<NfcKey[]> {
  const keys = await getNfcKeys(terminalId)
  const unlisted = unlistedCards(terminalId)
  if (!unlisted.length) return keys
  const missing = unlisted.filter((uid) => !keys.some(({ cardUid }) => cardUid === uid))
  phoneStorage.set(storageKey(terminalId), missing)
  await Promise.allSettled(missing.map((cardUid) => listCard(terminalId, cardUid)))
  return getNfcKeys(terminalId)
}
