export { standby } from './standby'
