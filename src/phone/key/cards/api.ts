/*
 * Reads and changes the NFC keys of a vehicle at the back-end, and reports how the last deletions
 * of cards went. Keys and deletion tasks both pass their UID through readNfcUid, so that cards
 * from either source can be compared with isSameCard. Renaming and deleting go through settle,
 * with a check that loads the list again to see whether the change is there.
 */
import { number, record, text } from '@/kit/fields'
import { settle } from '@/kit/state'
import { requestSave } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getLastNfcTasks } from '@/phone/store/api'
import { CARD_DELETION_TYPE, formatNfcUid, readNfcUid } from '../useNfcReader'

/** The same numbers as the reader's pairing types. */
export const KEY_TYPE = { physical: 1, wallet: 3 }

const readNfcKey = record({
  id: text,
  keyName: text,
  keyType: number,
  cardUid: readNfcUid,
  /** What the vehicle still has to do for this key, or "". */
  taskParamCodeStr: text,
})
export type NfcKey = ReturnType<typeof readNfcKey>

export function getNfcKeys(terminalId: string): Promise<NfcKey[]> {
  return requestQuietly('POST', BaseUrl.nfcKeyQueryList, { terminalId }).then(rowsOf(readNfcKey))
}

export async function addWalletKey(key: {
  terminalId: string
  keyName: string
  cardUid: string
}): Promise<void> {
  await requestQuietly('POST', BaseUrl.nfcKeyAdd, { ...key, keyType: KEY_TYPE.wallet }, { once: true })
}

export async function renameNfcKey(terminalId: string, id: string, keyName: string): Promise<void> {
  await settle({
    name: `rename-key:${id}`,
    send: () => requestSave('POST', BaseUrl.nfcKeyUpdateName, { id, keyName }),
    // Both have to match: the id alone would be found before the renaming, too.
    isDone: async () =>
      (await getNfcKeys(terminalId)).some((key) => key.id === id && key.keyName === keyName),
  })
}

export async function invalidateNfcKey(terminalId: string, id: string): Promise<void> {
  await settle({
    name: `delete-key:${id}`,
    send: () => request({ url: BaseUrl.nfcKeyInvalidate, method: 'POST', data: { id } }),
    // Absence from the list counts as done, so a key that was already gone does as well.
    isDone: async () => !(await getNfcKeys(terminalId)).some((key) => key.id === id),
    byAnyone: true,
  })
}

export type DeletableCard = Pick<NfcKey, 'keyType' | 'cardUid' | 'keyName'>

/**
 * Compares the formatted UIDs, because readNfcUid leaves the letters of a text as they came, and
 * one card may appear as 04A2B9FF and as 04a2b9ff.
 */
export function isSameCard(a: Pick<NfcKey, 'cardUid'>, b: Pick<NfcKey, 'cardUid'>): boolean {
  return formatNfcUid(a.cardUid) === formatNfcUid(b.cardUid)
}

/** A deletion that was left to the vehicle. */
export interface CardDeletion {
  card: DeletableCard
  /**
   * While this is true, the card counts as still waiting. Once it is false, hasFailed tells a
   * refusal from a deletion that was carried out.
   */
  isRun: boolean
  hasFailed: boolean
}

/** The last deletion of a physical card, and that of a wallet card. */
export async function getLastDeletions(terminalId: string): Promise<CardDeletion[]> {
  const [physical, wallet] = await Promise.all([
    getLastNfcTasks(terminalId, CARD_DELETION_TYPE),
    getLastNfcTasks(terminalId),
  ])
  const tasks = [
    { keyType: KEY_TYPE.physical, task: physical.REMOTE_NFC_CARD_UID_DEL },
    { keyType: KEY_TYPE.wallet, task: wallet.REMOTE_NFC_VIR_CARD_UID_DEL },
  ]
  // A type without a deletion yields no entry. The name stays empty here; updateDeleted keeps the
  // name of a card that the phone already remembers.
  return tasks.flatMap(({ keyType, task }) =>
    task ? { ...task, card: { keyType, cardUid: readNfcUid(task.val), keyName: '' } } : [],
  )
}
