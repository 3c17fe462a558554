/*
 * Checks what the book holds after storage refuses a write, once with an empty book and once with
 * an address in it.
 */
import { expect, it, vi } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { getAddresses, saveAddress } from './addressBook'
import { readAddresses } from './model'

it('never lists an address that storage had no room for', async () => {
  await openProtectedStorage()
  const storage = localStorage
  // Passes reads and writes on to the real storage, but refuses a text that contains `office`, so
  // only that address fails.
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storage.getItem(key),
    setItem(key: string, text: string) {
      if (text.includes('office')) throw new DOMException('full', 'QuotaExceededError')
      storage.setItem(key, text)
    },
  })
  const [home, office] = readAddresses([{ id: 'home' }, { id: 'office' }])
  if (!home || !office) throw new Error('There are two addresses.')

  expect(() => saveAddress(office)).toThrow()
  expect(getAddresses()).toEqual([])
  saveAddress(home)
  // This time the failed save must bring back `home`, not just an empty book.
  expect(() => saveAddress(office)).toThrow()
  expect(getAddresses()).toEqual([home])
})
