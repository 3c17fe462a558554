import { number, record, text } from '@/kit/fields'
import { settle } from '@/kit/state'
import { requestSave } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'

/** The same numbers as the reader's pairing types. */
export const KEY_TYPE = { physical: 1, wallet: 3 }

const readNfcKey = record({
  id: text,
  keyName: text,
  keyType: number,
  cardUid: text,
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
  await settle({
    name: `add-key:${key.cardUid}`,
    send: () => requestSave('POST', BaseUrl.nfcKeyAdd, { ...key, keyType: KEY_TYPE.wallet }),
    isDone: async () => (await getNfcKeys(key.terminalId)).some(({ cardUid }) => cardUid === key.cardUid),
  })
}

export async function renameNfcKey(id: string, keyName: string): Promise<void> {
  await requestSave('POST', BaseUrl.nfcKeyUpdateName, { id, keyName })
}

export async function invalidateNfcKey(terminalId: string, id: string): Promise<void> {
  await settle({
    name: `delete-key:${id}`,
    send: () => request({ url: BaseUrl.nfcKeyInvalidate, method: 'POST', data: { id } }),
    isDone: async () => !(await getNfcKeys(terminalId)).some((key) => key.id === id),
  })
}
