/*
 * Checks that a card's UID keeps its leading zero when it comes as a number, and that one sent as
 * text keeps its small letters.
 */
import { expect, it, vi } from 'vitest'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getNfcKeys } from './api'

vi.mock('@/phone/core/requestQuietly')

it('names the same card to the reader when its UID comes as a number', async () => {
  const data = [{ cardUid: 0x04a2b9ff }, { cardUid: '04a2b9ff' }]
  vi.mocked(requestQuietly).mockResolvedValue({ code: 200, message: '', data })
  expect((await getNfcKeys('7')).map(({ cardUid }) => cardUid)).toEqual(['04A2B9FF', '04a2b9ff'])
})
