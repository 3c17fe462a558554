import type { MallProduct, ProductSku } from '@/community/api/records/product'

/** What sharing earns, with two decimals, or "" for nothing. A specification's amount counts in whole yuan. */
export function shareEarning(
  { seller_back }: Pick<MallProduct, 'seller_back'>,
  sku?: Pick<ProductSku, 'strip_num'>,
): string {
  const amount = sku ? Math.trunc(sku.strip_num) : seller_back
  return amount ? amount.toFixed(2) : ''
}
