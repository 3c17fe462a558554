export { getFence } from './fence/api'
