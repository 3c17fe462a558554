import { account } from './texts/account'
import { service } from './texts/service'
import { trips } from './texts/trips'
import { upgrades } from './texts/upgrades'

/** What no first screen says. */
export default { ...account, ...upgrades, ...trips, ...service }
