import { onShow } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import type { ChosenGoods } from '@/community/api/mallOrders'
import type { MallProduct } from '@/community/api/records/product'
import { onLaunched } from '@/community/core/launched'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { useSpecChoice } from '@/community/ui/shop/specs/specChoice'

/** A product and what is chosen of it. It loads at every show: a login, a membership or an order may have changed it. */
export function useProduct<Product extends MallProduct>(load: () => Promise<Product>) {
  const product = useRecord(() => onLaunched.then(load), { quiet: true })
  const choice = useSpecChoice(() => product.data, usePageChoice('choice'))

  const chosenGoods = (): ChosenGoods => ({
    productId: product.data?.id ?? '',
    unique: choice.sku?.unique,
    num: choice.buyNumber,
    plan: choice.planIndex,
  })

  onShow(() => product.reload())

  return { product, choice, chosenGoods }
}
