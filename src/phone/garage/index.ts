export { type CarModelImage, getCarModelUrl } from './models/api'
