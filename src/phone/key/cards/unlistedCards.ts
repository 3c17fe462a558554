import { bus } from '@/kit/bus'
import { texts } from '@/kit/fields'
import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { addWalletKey, getNfcKeys, isSameCard, type NfcKey } from './api'

declare module '@/kit/bus' {
  interface BusEvents {
    /** A paired card has come into the list of keys. */
    cardListed: []
  }
}

const storageKey = (terminalId: string): string => `keyCards/unlisted/${terminalId}`
const unlistedCards = (terminalId: string): string[] => texts(phoneStorage.get(storageKey(terminalId)))

/**
 * Lists a paired card under a default name. It unlocks the vehicle, but only a listed card can be deleted, so the phone
 * remembers it until the back-end has taken it.
 */
export async function listCard(terminalId: string, cardUid: string): Promise<NfcKey> {
  const others = () => unlistedCards(terminalId).filter((uid) => uid !== cardUid)
  const find = async () => (await getNfcKeys(terminalId)).find((key) => isSameCard(key, { cardUid }))
  phoneStorage.set(storageKey(terminalId), [...others(), cardUid])
  let key = await find()
  if (!key) {
    await addWalletKey({ terminalId, cardUid, keyName: t('cards.wallet') })
    bus.emit('cardListed')
  }
  phoneStorage.set(storageKey(terminalId), others())
  key ??= await find()
  if (!key) throw new Error(t('key.failed'))
  return key
}

/** Tries again to list the cards that are remembered. */
export async function listRemembered(terminalId: string): Promise<void> {
  await Promise.all(unlistedCards(terminalId).map((uid) => listCard(terminalId, uid)))
}
