import { common } from './texts/common'
import { environment } from './texts/environment'
import { vehicle } from './texts/vehicle'

export default { ...common, ...vehicle, ...environment }
