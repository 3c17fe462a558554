/*
 * Loads a style's details in a chain of requests. `show` stores the style and restarts its
 * configurations, a watcher then picks a configuration id, and a change of that id restarts the
 * colours and the introduction. The chosen objects are computed from ids, so writing
 * `configurationId` or `colourId` is enough to choose.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useRecord } from '@/kit/state'
import { getCarModelUrl } from '@/phone/garage'
import { type CarModelRecord, queryCarModelDoc, queryConfigurations } from './api'

/** A style's configurations, with the colours and the introduction of the chosen one. */
export function useStyleDetail() {
  const style = shallowRef<CarModelRecord>()
  const configurationId = ref('')
  const colourId = ref('')

  const configurations = useRecord(() => queryConfigurations(style.value?.modelId ?? ''))
  const colours = useRecord(() => getCarModelUrl(configurationId.value))
  const introduction = useRecord(
    async () => (await queryCarModelDoc(configurationId.value, { hasHtmlFlag: 1 }))?.htmlContent ?? '',
  )

  const configuration = computed(() =>
    configurations.data?.find(({ modelId }) => modelId === configurationId.value),
  )
  const colour = computed(() => colours.data?.find(({ id }) => id === colourId.value))

  function show(shown: CarModelRecord): void {
    style.value = shown
    // The request reads `style`, so that has to be set first.
    void configurations.restart()
  }

  watch(
    () => configurations.data,
    (all = []) => {
      // If `minPriceModelId` isn't in the list, the first configuration is chosen, and an empty
      // list clears the id.
      const cheapest = all.find(({ modelId }) => modelId === style.value?.minPriceModelId)
      configurationId.value = (cheapest ?? all[0])?.modelId ?? ''
    },
  )
  watch(configurationId, (id) => {
    if (!id) return
    void colours.restart()
    void introduction.restart()
  })
  watch(
    () => colours.data,
    (all) => (colourId.value = all?.[0]?.id ?? ''),
  )

  return reactive({
    style,
    configurations,
    configurationId,
    configuration,
    colours,
    colourId,
    colour,
    introduction,
    show,
  })
}
