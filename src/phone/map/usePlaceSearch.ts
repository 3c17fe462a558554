import { computed, ref } from 'vue'
import { useRecord } from '@/kit/state'
import { type InputTip, searchPlaces } from './api'

interface Places {
  tips: InputTip[]
  /** Stays while the next text is looked up, so that the page doesn't change with every letter. */
  isNothingFound: boolean
}

/** The places that match what is being typed. */
export function usePlaceSearch() {
  const keywords = ref('')
  const places = useRecord(search)
  // With a list in place from the start, every failure is shown as a toast.
  places.data = { tips: [], isNothingFound: false }

  const resultList = computed(() => places.data?.tips ?? [])
  const isNothingFound = computed(() => !places.failure && places.data?.isNothingFound)

  /** A text without any match keeps the previous results. */
  async function search(): Promise<Places> {
    if (!keywords.value) return { tips: [], isNothingFound: false }
    const found = await searchPlaces(keywords.value)
    const tips = found.length ? found.filter(({ location }) => location) : resultList.value
    return { tips, isNothingFound: !tips.length }
  }

  async function inputChange(typed: string): Promise<void> {
    keywords.value = typed
    await places.reload()
  }

  return { resultList, isNothingFound, inputChange }
}
