/*
 * Holds the list of cards and leads from one menu to two changes. Renaming goes through the shared
 * `editor`, and deletion tells the vehicle first and the back-end second. Both then alter the
 * loaded list in place through `show`. The list is loaded anew when the page is shown, when a card
 * has been listed elsewhere, and by polling while a card carries a task code.
 */
import { reactive } from 'vue'
import { bus } from '@/kit/bus'
import { choose, confirm } from '@/kit/feedback'
import { onShow, usePolling } from '@/kit/pages'
import { afterRefusal, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import {
  currentVehicleIds,
  requireSameVehicle,
  useVehicleRecord,
  type VehicleIds,
} from '@/phone/store/useVehicleRecord'
import { type DeletableCard, getNfcKeys, invalidateNfcKey, KEY_TYPE, type NfcKey, renameNfcKey } from './api'
import { listRemembered } from './unlistedCards'
import { type DeleteFromReader, useDeletions } from './useDeletions'

export function nameOf({ keyName, keyType }: DeletableCard): string {
  return keyName || t(keyType === KEY_TYPE.physical ? 'cards.physical' : 'cards.wallet')
}

/** The current vehicle's NFC keys, with their renaming and deletion. */
export function useKeyCards(deleteFromReader: DeleteFromReader) {
  const cards = useVehicleRecord(({ terminalId }) => getNfcKeys(terminalId), { quiet: true })
  const unlisted = useVehicleRecord(({ terminalId }) => listRemembered(terminalId), { quiet: true })
  // Passed as a function, so that the deletions are compared with the list as it is at that
  // moment; it counts as empty until loaded.
  const deletions = useDeletions(deleteFromReader, () => cards.data ?? [])
  const editor = reactive({ isShown: false, terminalId: '', id: '', name: '' })

  const openMenu = useAction(async (card: NfcKey) => {
    // Taken before the menu opens, since another vehicle may become current while it is open. The
    // editor keeps this terminal, and `remove` checks against it.
    const car = currentVehicleIds()
    const entries = [t('cards.edit'), { text: t('btn.delete'), color: 'var(--error-text)' }]
    const chosen = await choose({ title: nameOf(card), entries })
    const { terminalId } = car
    // The numbers follow the order of `entries`; any other answer does nothing.
    if (chosen === 0) Object.assign(editor, { isShown: true, terminalId, id: card.id, name: card.keyName })
    if (chosen === 1) await remove(card, car)
  })

  const rename = useAction(async () => {
    // Copied before the request, because the editor can change while it runs.
    const [id, keyName] = [editor.id, editor.name.trim()]
    await renameNfcKey(editor.terminalId, id, keyName).catch(afterRefusal(closeIfDeleted))
    show(cards.data?.map((card) => (card.id === id ? { ...card, keyName } : card)))
    editor.isShown = false
  })

  function show(changed?: NfcKey[]): void {
    cards.data = changed
    // The list that is on its way may be from before.
    if (cards.isLoading) void cards.reload()
  }

  /** The card may have been deleted on another phone. */
  async function closeIfDeleted(): Promise<void> {
    await cards.reload()
    // Without a loaded list this closes the editor too.
    if (!cards.data?.some(({ id }) => id === editor.id)) editor.isShown = false
  }

  async function remove(card: NfcKey, car: VehicleIds): Promise<void> {
    const title = t('cards.deleteQuestion', { name: nameOf(card) })
    if (!(await confirm({ title, content: t('cards.deleteNote'), confirmText: t('btn.sure'), danger: true })))
      return
    requireSameVehicle(car)
    // The reader comes first: a card that has left the list must not go on opening the vehicle.
    const isDone = await deletions.tellVehicle(card, car)
    // If this fails, the card stays in the list and nothing is announced, although the vehicle has
    // been told already.
    await invalidateNfcKey(car.terminalId, card.id)
    show(cards.data?.filter(({ id }) => id !== card.id))
    void deletions.announce(isDone)
  }

  onShow(() => {
    void cards.reload()
    void unlisted.reload()
  })
  bus.on('cardListed', () => void cards.reload())
  usePolling(POLLING_PERIOD_MS, cards.reload, {
    when: () => cards.data?.some(({ taskParamCodeStr }) => taskParamCodeStr) ?? false,
  })

  return { cards, deletions, editor, openMenu, rename }
}
