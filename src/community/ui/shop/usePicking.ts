/*
 * Keeps the goods picked for a post in the shared store, in one of two lists depending on `kind`.
 * The button text, the limit and `isPicked` are all read from that store, so a toggle shows at
 * once wherever the list is used. Confirming only leaves the page, as the picks are already
 * stored.
 */
import { computed } from 'vue'
import { toast } from '@/kit/feedback'
import { back, getCurrentPages } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { historyBack } from '@/community/core/navigation/back'
import { type Goods, useInit, usePickedGoods } from '@/community/store'

export const SHORT_POST = 7

const idOf = ({ id }: Goods): string => String(id)

/** Picks goods for a post. `pagesToEditor` is how far below the editor lies. */
export function usePicking(
  kind: 'product' | 'knowledge',
  postType: string | undefined,
  pagesToEditor: number,
) {
  const store = usePickedGoods()
  const init = useInit()
  // Without a post type this is `NaN === 7`, so the forum limit applies.
  const isShortPost = Number(postType) === SHORT_POST
  // It takes either a whole list, which `toggle` passes to remove an entry, or one goods to add.
  const update = kind === 'product' ? store.updateShareGoodsList : store.updateShareGoodsListBook

  const picked = computed(() => (kind === 'product' ? store.shareGoodsList : store.shareGoodsListBook))
  const limit = computed(() =>
    isShortPost ? init.config.weibo_store_limit : init.config.forum_product_limit,
  )
  const buttonText = computed(() => t('shop.picked', { count: picked.value.length, limit: limit.value }))

  const isPicked = ({ id }: { id: string }): boolean => picked.value.some((goods) => idOf(goods) === id)

  function toggle(goods: { id: string; store_name: string; name: string }): void {
    // This comes before the limit check, so that a full list can still be reduced.
    if (isPicked(goods)) return update(picked.value.filter((entry) => idOf(entry) !== goods.id))
    if (picked.value.length >= limit.value) return toast(t('shop.pickLimit', { limit: limit.value }))
    update({
      ...goods,
      name: goods.name || goods.store_name,
      is_selected: true,
      ...(isShortPost && { postType: SHORT_POST }),
    })
  }

  // With `pagesToEditor` 2, a stack of three pages goes back two. A stack of two doesn't hold the
  // editor, so `historyBack` decides.
  const confirm = useAction(() =>
    getCurrentPages().length > pagesToEditor ? back(pagesToEditor) : historyBack(),
  )

  return { buttonText, isPicked, toggle, confirm }
}
