import { flag, records, text, texts } from '@/kit/fields'

export type Address = ReturnType<typeof readAddresses>[number]
export const readAddresses = records({
  id: text,
  receiver: text,
  phone: text,
  /** The names of province, city and district, joined by blanks. */
  dq: text,
  /** Their ids. */
  regionIds: texts,
  address: text,
  isDefault: flag,
})

/** The text key of the first rule that is broken. */
export function addressFault({ receiver, phone, dq, address }: Address): string | undefined {
  if (!receiver.trim()) return 'addresses.enterReceiver'
  if (!phone) return 'addresses.enterPhone'
  if (!/^1\d{10}$/.test(phone)) return 'addresses.wrongPhone'
  if (!dq) return 'app.pleaseSelectRegion'
  return address.trim() ? undefined : 'addresses.enterAddress'
}

/** Adds the address, or replaces the one with its id. Only one address is the default. */
export function withAddress(book: Address[], saved: Address): Address[] {
  const all = book.some(({ id }) => id === saved.id) ? book : [...book, saved]
  return all.map((entry) =>
    entry.id === saved.id ? saved : { ...entry, isDefault: entry.isDefault && !saved.isDefault },
  )
}

export const defaultIdOf = (book: Address[]): string | undefined =>
  (book.find(({ isDefault }) => isDefault) ?? book[0])?.id
