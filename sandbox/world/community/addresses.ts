/*
 * Keeps address lists per member and per shop, filed under a key of book and uid. Saving and
 * removing put a new array in the map instead of changing the old one, so a list handed out
 * earlier doesn't change. The first rider starts with the two samples in both books.
 */
import { riders } from '../riders'
import { part } from '../world'

/** The mall and the points shop each keep their own. */
export type Book = 'mall' | 'points'

export interface Address {
  id: number
  real_name: string
  phone: string
  province: string
  city: string
  district: string
  detail: string
  is_default: number
}

const samples = [
  {
    real_name: '林远',
    phone: '13800000001',
    district: '西湖区',
    detail: '滨江大道 88 号 3 幢 1202',
    is_default: 1,
  },
  {
    real_name: '周师傅',
    phone: '13900000417',
    district: '拱墅区',
    detail: '文晖路 335 号 老周修车铺',
    is_default: 0,
  },
]

class Addresses {
  private readonly books = new Map<string, Address[]>()
  /**
   * Shared by both books: the mall samples get ids 1 and 2, the points shop's 3 and 4.
   */
  private lastId = 0

  constructor(firstUid: string) {
    for (const book of ['mall', 'points'] as const) {
      for (const sample of samples)
        this.save(book, firstUid, { ...sample, province: '浙江省', city: '杭州市' })
    }
  }

  of(book: Book, uid: string): Address[] {
    return this.books.get(`${book} ${uid}`) ?? []
  }

  find(book: Book, uid: string, id: unknown): Address | undefined {
    // Number lets an id that arrives as text match.
    return this.of(book, uid).find((address) => address.id === Number(id))
  }

  /** The default address stands first. */
  save(book: Book, uid: string, fields: Omit<Address, 'id'>, id = ++this.lastId): void {
    // Drops the entry being replaced and, if the new one is the default, clears the flag on the
    // others, so a default save leaves just one.
    const others = this.of(book, uid)
      .filter((address) => address.id !== id)
      .map((address) => (fields.is_default ? { ...address, is_default: 0 } : address))
    // Default first, then by rising id: saving a new default 5 beside 1 and 2 gives 5, 1, 2.
    const all = [...others, { ...fields, id }].sort((a, b) => b.is_default - a.is_default || a.id - b.id)
    this.books.set(`${book} ${uid}`, all)
  }

  remove(book: Book, uid: string, id: number): void {
    this.books.set(
      `${book} ${uid}`,
      this.of(book, uid).filter((address) => address.id !== id),
    )
  }
}

export const addresses = part((world) => new Addresses(riders(world).all[0]?.userId ?? ''))

export const addressText = ({ province, city, district, detail }: Address): string =>
  `${province} ${city} ${district} ${detail}`
