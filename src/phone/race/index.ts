export { loadRaceCenterBanner } from './api'
export type { RaceBanner } from './events'
export { openRaceDetail } from './openRaceDetail'
export { default as RaceCenterBanner } from './RaceCenterBanner.vue'
