import { account } from './texts/account'
import { service } from './texts/service'
import { trips } from './texts/trips'
import { upgrades } from './texts/upgrades'

/** Texts that the first screen doesn't need. */
export default { ...account, ...upgrades, ...trips, ...service }
