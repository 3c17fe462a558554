import { computed, type Ref, ref, watch } from 'vue'
import { usePage } from '@/kit/pages'

/**
 * What somebody chooses on this page before a step that needs a member. The page's query keeps it, since the login returns
 * to a new page with the same query.
 */
export function usePageChoice(name: string): Ref<string> {
  const { query } = usePage()
  const chosen = ref(query[name] ?? '')
  watch(chosen, (latest) => (query[name] = latest), { flush: 'sync' })
  return chosen
}

/** The same for the place of a tab or of a menu's entry. */
export function usePageIndex(name: string): Ref<number> {
  const chosen = usePageChoice(name)
  return computed({
    get: () => Number(chosen.value) || 0,
    set: (index) => (chosen.value = String(index)),
  })
}
