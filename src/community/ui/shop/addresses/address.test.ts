import { expect, it, vi } from 'vitest'
import { type AddressBook, readAddress, type ShippingAddress } from '@/community/api/addresses'
import { addressSaver } from './address'

it('changes a new address that was stored although its answer got lost, and no older one', async () => {
  const address = readAddress({ real_name: '林远', phone: '13800000001', province: '浙江省' })
  const older = { ...address, id: '1', detail: '3 幢' }
  const stored = new Map<string, ShippingAddress>([['1', older]])
  const book: AddressBook = {
    list: async () => [...stored.values()],
    getDefault: vi.fn(),
    remove: vi.fn(),
    async save(address) {
      const id = address.id || String(stored.size + 1)
      stored.set(id, { ...address, id })
      if (address.detail !== '3 幢 1202') throw { code: 0, message: '', isUnanswered: true }
      return ''
    },
  }
  const save = addressSaver(book)
  await expect(save({ ...address, detail: '3 幢' })).rejects.toBeDefined()
  await expect(save({ ...address, detail: '3 幢 12' })).rejects.toBeDefined()
  await save({ ...address, detail: '3 幢 1202' })
  expect([...stored.values()]).toMatchObject([older, { detail: '3 幢 1202' }])
})

it.each([
  ['fail to load', () => Promise.reject(new Error())],
  ['are slow', () => new Promise<never>(() => {})],
])('saves a new address also while the others %s', async (_, list) => {
  vi.useFakeTimers()
  const save = vi.fn(async () => '已保存')
  const saved = addressSaver({ list, save, getDefault: vi.fn(), remove: vi.fn() })(readAddress({}))
  await vi.advanceTimersByTimeAsync(2000)
  expect(save).toHaveBeenCalledOnce()
  await saved
})
