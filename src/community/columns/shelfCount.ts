import { onLaunched } from '@/community/core/launched'
import { useCartCounts, useSession } from '@/community/store'

/** Updates the bookshelf's badges. If that fails they keep their number. */
export async function refreshShelfCount(): Promise<void> {
  await onLaunched
  if (useSession().hasLogin)
    await useCartCounts()
      .getGoodsNum()
      .catch(() => {})
}
