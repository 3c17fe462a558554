import { number, records, text } from '@/kit/fields'
import { phoneStorage } from '@/kit/storage'
import { type CardDeletion, type DeletableCard, isSameCard } from './api'

/**
 * - "waiting": the vehicle has yet to delete the card. The rider reads that it still works.
 * - "unconfirmed": the vehicle refused, or the back-end has forgotten what it did. A notice says that the card may work.
 * - "settled": the card was deleted over Bluetooth, or the rider closed the notice. Nothing is shown, although the
 *   back-end still tells of a refusal.
 */
type DeletionState = 'waiting' | 'unconfirmed' | 'settled'

export interface DeletedCard extends DeletableCard {
  state: DeletionState
}

const storageKey = (terminalId: string): string => `keyCards/deleted/${terminalId}`

const readCards = records({
  cardUid: text,
  keyType: number,
  keyName: text,
  state: (value): DeletionState => (value === 'waiting' || value === 'settled' ? value : 'unconfirmed'),
})

/**
 * The deleted cards that may still open a vehicle. The phone remembers them, because the back-end knows only the last
 * deletion for each type of card.
 */
export function deletedCards(terminalId: string): DeletedCard[] {
  return readCards(phoneStorage.get(storageKey(terminalId)))
}

/** A card comes when its deletion is handed to the vehicle. */
export function keepDeleted(terminalId: string, card: DeletableCard, state: DeletionState): void {
  const { cardUid, keyType, keyName } = card
  const others = deletedCards(terminalId).filter((other) => !isSameCard(other, card))
  phoneStorage.set(storageKey(terminalId), [...others, { cardUid, keyType, keyName, state }])
}

/** It goes when the vehicle has confirmed the deletion. Cards that were deleted on another phone come here, too. */
export function updateDeleted(terminalId: string, lastDeletions: CardDeletion[]): DeletedCard[] {
  const known = deletedCards(terminalId)
  const others = lastDeletions
    .filter(({ card }) => !known.some((other) => isSameCard(other, card)))
    .map(({ card }): DeletedCard => ({ ...card, state: 'waiting' }))
  const lastOf = (keyType: number) => lastDeletions.find(({ card }) => card.keyType === keyType)
  const cards = [...known, ...others].flatMap((card) => {
    const state = stateAfter(card, lastOf(card.keyType))
    return state ? [{ ...card, state }] : []
  })
  phoneStorage.set(storageKey(terminalId), cards)
  return cards
}

/** `last` is the last deletion for this type of card. Returns undefined when there is nothing left to remember. */
function stateAfter(card: DeletedCard, last?: CardDeletion): DeletionState | undefined {
  if (last && isSameCard(last.card, card)) {
    if (last.isRun) return 'waiting'
    if (!last.hasFailed) return undefined
    return card.state === 'settled' ? 'settled' : 'unconfirmed'
  }
  if (card.state === 'settled') return undefined
  // The vehicle carries deletions out in turn, so this one is over when the last is.
  return last?.isRun ? card.state : 'unconfirmed'
}
