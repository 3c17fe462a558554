export { guessFirstTab, preloadHome } from './preload'
export { useAdverts } from './store'
