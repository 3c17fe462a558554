export { loadRaceCenterBanner } from './api'
export { openRaceDetail } from './openRaceDetail'
export { default as RaceCenterBanner } from './RaceCenterBanner.vue'
