export { useAdverts } from './store'
