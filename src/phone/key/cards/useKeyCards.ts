import { reactive } from 'vue'
import { choose, confirm, toast } from '@/kit/feedback'
import { onShow, usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useTerminalStore } from '@/phone/store/terminal'
import { currentVehicleIds, useVehicleRecord } from '@/phone/store/useVehicleRecord'
import { getNfcKeys, invalidateNfcKey, KEY_TYPE, type NfcKey, renameNfcKey } from './api'

export function nameOf({ keyName, keyType }: NfcKey): string {
  return keyName || t(keyType === KEY_TYPE.physical ? 'cards.physical' : 'cards.wallet')
}

/** The current vehicle's NFC keys, with their renaming and deletion. */
export function useKeyCards(deleteFromReader: (cardUid: string) => Promise<unknown>) {
  const terminal = useTerminalStore()
  const cards = useVehicleRecord(({ terminalId }) => getNfcKeys(terminalId), { quiet: true })
  const editor = reactive({ isShown: false, id: '', name: '' })

  const openMenu = useAction(async (card: NfcKey) => {
    const entries = [t('cards.edit'), { text: t('btn.delete'), color: 'var(--error-text)' }]
    const chosen = await choose({ title: nameOf(card), entries })
    if (chosen === 0) Object.assign(editor, { isShown: true, id: card.id, name: card.keyName })
    if (chosen === 1) await remove(card)
  })

  const rename = useAction(async () => {
    const [id, keyName] = [editor.id, editor.name.trim()]
    await renameNfcKey(id, keyName)
    cards.data = cards.data?.map((card) => (card.id === id ? { ...card, keyName } : card))
    editor.isShown = false
  })

  async function remove(card: NfcKey): Promise<void> {
    const title = t('cards.deleteQuestion', { name: nameOf(card) })
    if (!(await confirm({ title, content: t('cards.deleteNote'), confirmText: t('btn.sure'), danger: true })))
      return
    // The reader comes first: a card that has left the list must not go on opening the vehicle.
    if (card.keyType === KEY_TYPE.physical) await deleteFromReader(card.cardUid)
    await invalidateNfcKey(currentVehicleIds().terminalId, card.id)
    cards.data = cards.data?.filter(({ id }) => id !== card.id)
    toast({ text: t('tip.delete_success'), icon: 'success' })
    // Without Bluetooth the vehicle learns of it through a task, which the page shows as pending.
    await terminal.queryTaskData().catch(() => {})
  }

  onShow(() => cards.reload())
  usePolling(POLLING_PERIOD_MS, cards.reload, {
    when: () => cards.data?.some(({ taskParamCodeStr }) => taskParamCodeStr) ?? false,
  })

  return { cards, editor, openMenu, rename }
}
