import { asFlag } from '@/kit/data'
import { answers, open, refuse } from '../frame'
import { remoteTasks } from '../world/tasks'
import { trips } from '../world/trips'
import { vehicles } from '../world/vehicles'

/** What a simulated vehicle did after a command over Bluetooth; its terminal reports the same from then on. */
export default answers({
  'POST /sandbox/vehicle': open(({ data, world, now }) => {
    const vehicle = vehicles(world).find(data.carVin) ?? refuse(404, 'There is no such vehicle.')
    if (asFlag(data.isLocked)) trips(world).endRide(vehicle)
    else if ('isLocked' in data) {
      vehicle.ride.start(now)
      remoteTasks(world).wake(vehicle)
    }
    if ('takesCards' in data) vehicle.settings.PHY_NFC_CARD_SWITCH = asFlag(data.takesCards) ? 1 : 0
  }),
})
