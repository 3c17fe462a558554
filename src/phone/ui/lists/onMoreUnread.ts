import { watch } from 'vue'
import { useUntilVisible } from '@/kit/pages'

/** For a page that stays open: calls `show` when the count has grown, once the page is visible. */
export function onMoreUnread(count: () => number, show: () => unknown): void {
  const untilVisible = useUntilVisible()
  watch(count, async (now, before) => {
    if (now <= before) return
    await untilVisible()
    await show()
  })
}
