/*
 * Checks what becomes of a remembered card when the last deletion is reported. Each case stores
 * card A1 in some state, reports an outcome for A1 or for B2, and expects a new state, or
 * undefined once A1 is forgotten. Both cards are physical, so a report on B2 also bears on A1.
 */
import { beforeEach, expect, it } from 'vitest'
import { phoneStorage } from '@/kit/storage'
import { KEY_TYPE } from './api'
import { type DeletedCard, deletedCards, keepDeleted, updateDeleted } from './deletedCards'

const card = (cardUid: string) => ({ cardUid, keyType: KEY_TYPE.physical, keyName: '备用卡' })
const running = { isRun: true, hasFailed: false }
const refused = { isRun: false, hasFailed: true }
const done = { isRun: false, hasFailed: false }

beforeEach(() => phoneStorage.clear())

// When B2 is done while A1 was waiting, the turn of A1 is over but its outcome is unknown, hence
// unconfirmed.
it.each<[string, DeletedCard['state'], string, typeof done, DeletedCard['state'] | undefined]>([
  ['is deleted', 'waiting', 'A1', done, undefined],
  ['is refused', 'waiting', 'A1', refused, 'unconfirmed'],
  ['is tried again', 'unconfirmed', 'A1', running, 'waiting'],
  ['waits with another one', 'waiting', 'B2', running, 'waiting'],
  ['was due before another one that is deleted', 'waiting', 'B2', done, 'unconfirmed'],
  ['had been refused before another one waits', 'unconfirmed', 'B2', running, 'unconfirmed'],
  ['needs no notice of its refusal', 'settled', 'A1', refused, 'settled'],
  ['needs no notice, and the back-end has forgotten its refusal', 'settled', 'B2', done, undefined],
])('knows what becomes of a card that %s', (_, before, lastUid, outcome, after) => {
  keepDeleted('red', card('A1'), before)
  updateDeleted('red', [{ card: card(lastUid), ...outcome }])
  expect(deletedCards('red').find(({ cardUid }) => cardUid === 'A1')?.state).toBe(after)
  // Cards are stored by terminal, so another vehicle must see none of them.
  expect(deletedCards('blue')).toEqual([])
})
