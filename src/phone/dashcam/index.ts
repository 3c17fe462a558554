export { navigateDvrOnce } from './navigation'
