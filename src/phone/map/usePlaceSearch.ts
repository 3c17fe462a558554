import { computed, ref } from 'vue'
import { useRecord } from '@/kit/state'
import { type InputTip, searchPlaces } from './api'

/** The places that match what is being typed. */
export function usePlaceSearch() {
  const keywords = ref('')
  const places = useRecord(search)
  // With a list in place from the start, every failure is shown as a toast.
  places.data = []

  const resultList = computed(() => places.data ?? [])
  const isNothingFound = computed(
    () =>
      keywords.value !== '' && !places.isLoading && places.failure === undefined && !resultList.value.length,
  )

  /** A text without any match keeps the previous results. */
  async function search(): Promise<InputTip[]> {
    if (!keywords.value) return []
    const tips = await searchPlaces(keywords.value)
    return tips.length ? tips.filter(({ location }) => location) : resultList.value
  }

  async function inputChange(typed: string): Promise<void> {
    keywords.value = typed
    await places.reload()
  }

  return { resultList, isNothingFound, inputChange }
}
