export { forgetLastShown } from './lastShown'
