import { nextTick, onMounted, type Ref, shallowRef, watch } from 'vue'
import { findPage } from '@/kit/pages'

/** The teleport target of a popup: its page's popup layer, or the body outside any page. */
export function useLayer(isShown: Readonly<Ref<boolean>>): Readonly<Ref<HTMLElement>> {
  const page = findPage()
  const find = () => page?.layer ?? document.body
  const layer = shallowRef(find())

  // A page has its layer only once it is mounted.
  const take = () => (layer.value = find())
  watch(isShown, take)
  onMounted(() => nextTick(take))
  return layer
}
