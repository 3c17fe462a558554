import { useCartCounts, useSession } from '@/community/store'

/** Updates the cart's badges. If that fails they keep their number. */
export function refreshCartCount(): void {
  if (useSession().hasLogin)
    useCartCounts()
      .refreshCartNum()
      .catch(() => {})
}
