import { reactive, ref, toRefs, watch } from 'vue'
import { useSelection } from '@/community/ui/inputs/selection'

/** The edit mode of a list, and the rows that are marked in it. The marks end with the mode. */
export function useMarks(listedIds: () => string[]) {
  const isOn = ref(false)
  const selection = useSelection(listedIds)

  watch(isOn, () => (selection.ids = []), { flush: 'sync' })

  return reactive({ isOn, ...toRefs(selection) })
}
