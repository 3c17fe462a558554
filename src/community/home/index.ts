export { preloadHome } from './preload'
export { useAdverts } from './store'
