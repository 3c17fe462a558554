export { getCarModelUrl } from './models/api'
