import { asRecords } from '@/kit/data'
import { answers } from '../frame'
import { trackedEvents } from '../world/trackedEvents'

export default answers({
  'POST /openApi/track/batch': {
    open: true,
    answer: ({ data, world }) => void trackedEvents(world).push(...asRecords(data.events)),
  },
})
