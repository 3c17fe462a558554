/*
 * Saves a new address through `addressSaver` against a small in-memory address book whose answers
 * can fail. After any failed tries, a last save must leave the older address untouched and exactly
 * one new one beside it.
 */
import { expect, it, vi } from 'vitest'
import { type AddressBook, readAddress, type ShippingAddress } from '@/community/api/addresses'
import { addressSaver } from './address'

const unanswered = { code: 0, message: '', isUnanswered: true }
const address = readAddress({ real_name: '林远', phone: '13800000001', province: '浙江省' })
/**
 * Has the same text as the first try of some rows below, so the saver can't take a matching text
 * alone as proof that its own address was stored.
 */
const older = { ...address, id: '1', detail: '3 幢' }

/** An equal request counts as the same. `faults` names what happens to each in turn. */
function bookWith(faults: string[]) {
  const stored = new Map<string, ShippingAddress>([['1', older]])
  const seen = new Set<string>()
  const book: AddressBook = {
    list: vi.fn(async () => [...stored.values()]),
    getDefault: vi.fn(),
    remove: vi.fn(),
    async save(address) {
      // 'never arrives' fails before anything is stored, 'answer lost' afterwards. The caller gets
      // the same error for both and can't tell them apart.
      const fault = faults.shift()
      if (fault === 'never arrives') throw unanswered
      const isRefused = address.detail.includes('!')
      const id = address.id || String(stored.size + 1)
      if (!isRefused && !seen.has(JSON.stringify(address))) stored.set(id, { ...address, id })
      seen.add(JSON.stringify(address))
      if (fault === 'answer lost') throw unanswered
      if (isRefused) throw { code: 400, message: '' }
      return ''
    },
  }
  return { book, stored }
}

// The third row has three faults for two tries: the second try has to save more than once, since
// the empty fault lets one save succeed and the next loses its answer.
it.each([
  [['3 幢'], ['answer lost']],
  [['3 幢'], ['never arrives']],
  [['3 幢!'], ['answer lost']],
  [
    ['3 幢', '3 幢 12'],
    ['answer lost', '', 'answer lost'],
  ],
  [
    ['3 幢', '3 幢 12'],
    ['answer lost', 'never arrives'],
  ],
])(
  'stores a new address once, as it was last corrected, and changes no older one: %s, %s',
  async (tries, faults) => {
    const { book, stored } = bookWith(faults)
    const save = addressSaver(book)
    for (const detail of tries) await expect(save({ ...address, detail })).rejects.toBe(unanswered)
    await save({ ...address, detail: '3 幢 1202' })
    // `toMatchObject` also compares the length of arrays, so a duplicate would fail here.
    expect([...stored.values()]).toMatchObject([older, { detail: '3 幢 1202' }])
  },
)

it('asks for the others only after a lost answer', async () => {
  const { book } = bookWith([])
  await addressSaver(book)(address)
  expect(book.list).not.toHaveBeenCalled()
})
