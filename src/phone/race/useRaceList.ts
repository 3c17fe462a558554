import { computed, reactive, ref } from 'vue'
import { useRecord } from '@/kit/state'
import { loadRaceCenterBanner, loadRaceCenterEvents } from './api'
import {
  featuredEvent,
  isInCategory,
  RACE_CATEGORIES,
  RACE_CENTER_DEFAULT_YEAR,
  RACE_CENTER_EMPTY_CONFIG,
  type RaceEventConfig,
  subtitleText,
} from './events'

/** A new year begins before its season is published. Until then, the newest one is loaded. */
async function loadSeason(season: string): Promise<RaceEventConfig> {
  const config = await loadRaceCenterEvents({ season })
  const [newest] = config.years
  if (config.events.length || !newest || config.years.includes(season)) return config
  return loadRaceCenterEvents({ season: newest })
}

/** The race centre's seasons and events, and what its hero shows. */
export function useRaceList() {
  const pickedYear = ref(RACE_CENTER_DEFAULT_YEAR)
  const categoryIndex = ref(0)

  const loaded = useRecord(
    async () => {
      const [config, [banner]] = await Promise.all([
        loadSeason(pickedYear.value),
        loadRaceCenterBanner('service-home-top'),
      ])
      return { config, banner }
    },
    { quiet: true },
  )

  const hasFailed = computed(() => loaded.failure !== undefined)
  const shown = computed(() => (hasFailed.value ? undefined : loaded.data))
  const config = computed(() => shown.value?.config ?? RACE_CENTER_EMPTY_CONFIG)
  const year = computed(() => {
    const { years } = config.value
    return years.includes(pickedYear.value) ? pickedYear.value : (years[0] ?? pickedYear.value)
  })
  const seasonEvents = computed(() => config.value.events.filter(({ season }) => season === year.value))
  const events = computed(() =>
    seasonEvents.value.filter((event) => isInCategory(event, RACE_CATEGORIES[categoryIndex.value] ?? 'all')),
  )

  const hero = computed(() => {
    const banner = shown.value?.banner
    const featured = featuredEvent(seasonEvents.value)
    const eventId = banner?.eventId || featured?.id
    // What the banner leaves out is taken from its own event, if that is listed. A round belongs to one event only.
    const event = config.value.events.find(({ id }) => id === eventId) ?? featured
    return {
      image: banner?.image || event?.hero,
      title: banner?.title || event?.title,
      subTitle: banner?.subTitle || subtitleText(event?.subtitle),
      eventId,
      roundId: banner?.roundId || (event?.id === eventId ? event?.currentRoundId : undefined),
    }
  })

  function selectYear(season: string): void {
    pickedYear.value = season
    void loaded.reload()
  }

  return reactive({
    /** They stay when a season fails to load, so that the rider can return to another. */
    years: computed(() => loaded.data?.config.years ?? []),
    year,
    categoryIndex,
    events,
    hero,
    isLoading: computed(() => loaded.isLoading),
    hasFailed,
    selectYear,
    reload: loaded.reload,
  })
}
