/*
 * Appends the events of a posted batch to the world's list and returns no data.
 */
import { asRecords } from '@/kit/data'
import { answers, open } from '../frame'
import { trackedEvents } from '../world/trackedEvents'

export default answers({
  'POST /openApi/track/batch': open(
    ({ data, world }) => void trackedEvents(world).push(...asRecords(data.events)),
  ),
})
