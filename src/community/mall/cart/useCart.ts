import { computed, reactive } from 'vue'
import { confirm } from '@/kit/feedback'
import { useUntilVisible, whileHere } from '@/kit/pages'
import { settle, showFailure, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { changeCartNum, getCartList, removeCart } from '@/community/api/mallOrders'
import { onLaunched } from '@/community/core/launched'
import { statusOf, useRowChanges } from '@/community/core/pagedList'
import { isMember } from '@/community/ui/viewer'
import { refreshCartCount } from '../cartCount'
import { openCheckout } from '../links'
import { useSelection } from '@/community/ui/inputs/selection'
import { spinUntil } from '@/community/ui/page/spinner'
import { isSoldOut, maxCount, totalOf } from './model'

export function useCart() {
  const untilVisible = useUntilVisible()
  const stored = useRecord(() => onLaunched.then(() => (isMember() ? getCartList() : [])))
  const change = useRowChanges(() => statusOf(stored))
  /** By line, the quantities that the back-end doesn't have yet. */
  const unsaved = reactive(new Map<string, number>())
  let saving: Promise<boolean> | undefined

  const lines = computed(() =>
    (stored.data ?? []).map((line) => ({
      ...line,
      cart_num: Math.min(unsaved.get(line.id) ?? line.cart_num, maxCount(line)),
    })),
  )
  const selection = useSelection(() => lines.value.flatMap((line) => (isSoldOut(line) ? [] : line.id)), {
    startsTicked: true,
  })
  const selected = computed(() => lines.value.filter(({ id }) => selection.ids.includes(id)))
  const total = computed(() => totalOf(selected.value))

  const storedLine = (id: string) => stored.data?.find((line) => line.id === id)

  /** One request at a time, so that the last tap is what the back-end ends with. Resolves with false after a failure. */
  async function saveQuantities(): Promise<boolean> {
    let isSaved = true
    for (const [id, count] of unsaved) {
      try {
        await changeCartNum(id, count)
        const line = storedLine(id)
        if (line) line.cart_num = count
      } catch (reason) {
        isSaved = false
        showFailure(reason)
      }
      // A later tap still has to be saved.
      if (unsaved.get(id) === count) unsaved.delete(id)
    }
    return unsaved.size ? (await saveQuantities()) && isSaved : isSaved
  }

  function numberChange(id: string, count: number): void {
    unsaved.set(id, count)
    saving ??= saveQuantities().finally(() => {
      saving = undefined
      // A response may have been lost, or lines that were requested before the change may still come.
      void stored.reload()
    })
  }

  async function remove(ids: string[]): Promise<void> {
    // A quantity that still waits would be refused.
    for (const id of ids) unsaved.delete(id)
    const removal = settle({
      name: `remove-from-cart:${ids.join(',')}`,
      send: () => removeCart(ids.join(',')),
      isDone: async () => !(await getCartList()).some(({ id }) => ids.includes(id)),
      byAnyone: true,
    })
    await spinUntil(removal)
    change(() => (stored.data = stored.data?.filter(({ id }) => !ids.includes(id))))
    refreshCartCount()
  }

  const clearCart = useAction(async () => {
    const isSure = await confirm({ title: t('cart.askClear'), confirmText: t('cart.clear'), danger: true })
    if (isSure) await remove(lines.value.map(({ id }) => id))
  })

  const createOrder = useAction(async () => {
    // A line that shows less than it holds, because the stock has shrunk, is ordered as it shows.
    for (const { id, cart_num } of selected.value)
      if (storedLine(id)?.cart_num !== cart_num) numberChange(id, cart_num)
    if ((await whileHere(Promise.resolve(saving))) === false) return
    await untilVisible()
    // All lines may have been unticked meanwhile.
    if (!selection.ids.length) return
    await openCheckout({ cartIds: selection.ids.join(',') })
  })

  const deleteCartItem = useAction(
    async (id: string) => {
      if (await confirm({ title: t('cart.askRemove'), confirmText: t('mall.delete'), danger: true }))
        await remove([id])
    },
    { rowOf: (id) => id },
  )

  return { stored, lines, selection, total, numberChange, deleteCartItem, clearCart, createOrder }
}
