/*
 * Turns the plain goods list into shop products with a category, specifications, prices and stock.
 * `stockProduct` merges a goods entry with its short listing and spells out each combination of
 * specification values as a SKU. The products of a world are shared, mutable objects: an order
 * changes `stock` and `sales` in place, and the quoting code compares products and SKUs by
 * identity, so pass them on without copying. The helpers at the end look products up and read
 * them.
 */
import { refuse } from '../../../frame'
import { part } from '../../world'
import { goods, type Goods } from '../goods'
import { toCents } from '../ledger'

export interface Category {
  id: number
  name: string
  /** The product whose picture represents the category. */
  cover?: number
  child?: Category[]
}

const leaf = (id: number, name: string, cover: number): Category => ({ id, name, cover })

/**
 * A child's id is its parent's id followed by one digit, and `isIn` depends on that. A tenth child
 * under one parent would break the scheme.
 */
export const categories: Category[] = [
  {
    id: 1,
    name: '骑行装备',
    child: [
      leaf(11, '头盔', 1017),
      leaf(12, '骑行服', 1003),
      leaf(13, '手套与靴', 1002),
      leaf(14, '风镜眼镜', 1019),
    ],
  },
  {
    id: 2,
    name: '改装配件',
    child: [leaf(21, '车身部件', 1009), leaf(22, '数码', 1023), leaf(23, '防盗与车衣', 1016)],
  },
  {
    id: 3,
    name: '保养',
    child: [leaf(31, '油品', 1025), leaf(32, '轮胎链条', 1026), leaf(33, '工具', 1029)],
  },
  { id: 4, name: '摩旅', child: [leaf(41, '箱包', 1007), leaf(42, '露营', 1030)] },
  { id: 5, name: '周边', child: [leaf(51, '车友服饰', 1031)] },
]

/**
 * Looked up with the first value of a product's first dimension. A value that isn't here, such as
 * a size, gives an empty paint.
 */
const PAINT_OF: Record<string, string> = {
  哑光黑: 'black',
  珍珠白: 'white',
  赛道红: 'red',
  远山蓝: 'blue',
  森林绿: 'green',
  荧光黄: 'yellow',
  原色银: 'silver',
  复古棕: 'brown',
}

interface Listing {
  category: number
  /** The values of each dimension. "L+20" costs 20 yuan more. */
  specs?: Record<string, string>
  /** The stock of each SKU. By default there is plenty, but the second has 3 and the last of five or more has none. */
  stock?: number
  /**
   * The most of this product that one member may buy, counted over all its SKUs and earlier
   * purchases.
   */
  limit?: number
  /** discount: a tenth off for members; only: nobody else may buy. */
  members?: 'discount' | 'only'
  /** A second price plan: so many points take the place of a tenth as many yuan. */
  planPoints?: number
}

const SIZES = 'M L XL'

/**
 * Keyed by product id. Within `specs` a space separates values and "+" starts the surcharge, so
 * neither may occur inside a value's name.
 */
const listings: Record<number, Listing> = {
  1001: { category: 11, specs: { 颜色: '哑光黑 珍珠白 赛道红', 尺码: 'M L XL+20' } },
  1002: { category: 13, specs: { 尺码: SIZES }, planPoints: 300 },
  1003: { category: 12, specs: { 颜色: '哑光黑 远山蓝', 尺码: SIZES }, members: 'discount' },
  1004: { category: 41 },
  1005: { category: 12, limit: 3 },
  1006: { category: 21, specs: { 颜色: '哑光黑 复古棕+30' } },
  1007: { category: 41, specs: { 颜色: '原色银 哑光黑+100' }, members: 'discount' },
  1008: { category: 21, specs: { 车型: '追风系列 巡山系列+40' } },
  1009: { category: 21, stock: 3 },
  1010: { category: 31 },
  1011: { category: 33 },
  1012: { category: 41, members: 'discount' },
  1013: { category: 12, specs: { 颜色: '荧光黄 远山蓝', 尺码: SIZES } },
  1014: { category: 42, stock: 0 },
  1015: { category: 42, specs: { 颜色: '森林绿 珍珠白 赛道红', 容量: '500毫升 750毫升+20' } },
  1016: { category: 23 },
  1017: { category: 11, specs: { 颜色: '珍珠白 哑光黑 远山蓝 赛道红', 尺码: SIZES }, members: 'discount' },
  1018: { category: 13, specs: { 尺码: '39 40 41 42 43 44' } },
  1019: { category: 14 },
  1020: { category: 14 },
  1021: { category: 22, specs: { 套装: '单只 双人+300' }, planPoints: 500 },
  1022: { category: 22, limit: 1 },
  1023: { category: 22, specs: { 颜色: '赛道红 哑光黑' } },
  1024: { category: 23 },
  1025: { category: 31, specs: { 黏度: '10W-40 10W-50+10' }, members: 'discount' },
  1026: { category: 32, specs: { 位置: '前轮 后轮+160' } },
  1027: { category: 32 },
  1028: { category: 33 },
  1029: { category: 33 },
  1030: { category: 42 },
  1031: { category: 51, members: 'only' },
  1032: { category: 51, specs: { 尺码: SIZES }, members: 'only', limit: 2 },
}

export interface Sku {
  unique: string
  /** "" for a product without specifications. */
  suk: string
  cents: number
  listCents: number
  paint: string
  /**
   * What is left now. Unpaid orders have already been subtracted.
   */
  stock: number
}

export interface Product extends Goods, Omit<Listing, 'specs' | 'stock'> {
  groups: { attr_name: string; attr_value: { attr: string }[] }[]
  skus: [Sku, ...Sku[]]
  browse: number
}

/** Makes a specification of every combination of values. */
export function stockProduct(
  entry: Goods,
  { specs = {}, stock, ...listing }: Listing = { category: 51 },
): Product {
  // "M L XL+20" becomes [["M"], ["L"], ["XL", "20"]], so the surcharge is the optional second
  // element.
  const dimensions = Object.entries(specs).map(([name, values]) => ({
    name,
    values: values.split(' ').map((value) => value.split('+')),
  }))
  // Starts from one empty combination and extends it dimension by dimension, the last dimension
  // varying fastest. Three colours and three sizes give nine; no dimensions leave the single empty
  // one, hence one SKU with an empty `suk`.
  const combinations = dimensions.reduce<string[][][]>(
    (made, { values }) => made.flatMap((start) => values.map((value) => [...start, value])),
    [[]],
  )

  function toSku(values: string[][], place: number): Sku {
    const extra = values.reduce((sum, [, yuan]) => sum + toCents(yuan), 0)
    // With nine combinations, place 8 is sold out. A listing's own `stock` wins over this, even
    // when it is 0.
    const isSoldOut = combinations.length >= 5 && place === combinations.length - 1
    return {
      unique: `${entry.id}-${place}`,
      suk: values.map(([name]) => name).join(','),
      cents: toCents(entry.price) + extra,
      listCents: toCents(entry.ot_price) + extra,
      paint: PAINT_OF[values[0]?.[0] ?? ''] ?? '',
      stock: stock ?? (isSoldOut ? 0 : place === 1 ? 3 : 40 + ((entry.sales + place * 17) % 90)),
    }
  }

  const [first = [], ...others] = combinations
  // The spread makes a new object, so later changes to `sales` stay out of the goods list, from
  // which other worlds are stocked too.
  return {
    ...entry,
    ...listing,
    groups: dimensions.map(({ name, values }) => ({
      attr_name: name,
      attr_value: values.map(([attr = '']) => ({ attr })),
    })),
    skus: [toSku(first, 0), ...others.map((values, place) => toSku(values, place + 1))],
    browse: entry.sales * 7 + entry.id,
  }
}

export const products = part(() => goods.map((entry) => stockProduct(entry, listings[entry.id])))

/**
 * Accepts an id as text or number. Anything that matches no product, including a missing id, is
 * refused.
 */
export const productOf = (all: Product[], id: unknown): Product =>
  all.find((product) => product.id === Number(id)) ?? refuse(400, '商品不存在或已下架')

/**
 * An id of 0 matches every product. Category 13 is in 13 and, since 13 / 10 rounds down to 1, also
 * in 1.
 */
export const isIn = ({ category }: Product, id: number): boolean =>
  !id || category === id || Math.floor(category / 10) === id

export const stockOf = ({ skus }: Product): number => skus.reduce((sum, { stock }) => sum + stock, 0)

/**
 * An empty paint still keeps its dots, as in "goods-5..0.svg".
 */
export const pictureOf = ({ picture }: Product, origin: string, paint = '', view = 0): string =>
  `${origin}/sandbox/pictures/goods-${picture}.${paint}.${view}.svg`
