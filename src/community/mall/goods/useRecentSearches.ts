import { ref } from 'vue'
import { texts } from '@/kit/fields'
import { webStorage } from '@/kit/storage'
import { useWriterId } from '@/community/ui/inputs/unsentText'
import { withSearch } from './model'

/** What the member has searched the mall for, on whichever page. Guests have a list of their own. */
export function useRecentSearches() {
  const writerId = useWriterId()
  const recent = ref<string[]>([])
  const storageKey = () => `mallSearches:${writerId.value}`
  const stored = () => texts(webStorage.get(storageKey()))

  function set(keywords: string[]): void {
    webStorage.set(storageKey(), keywords)
    recent.value = keywords
  }

  return {
    recent,
    load: () => void (recent.value = stored()),
    // Whoever is quick searches before the earlier ones show.
    remember: (keyword: string) => keyword && set(withSearch(stored(), keyword)),
    clear: () => set([]),
  }
}
