/*
 * Answers a tracking request by order number, reporting success only when traces were found.
 */
import { answers } from '../frame'
import { tracesOf } from '../world/community/parcels'

export default answers({
  'GET /shopapi/auth_api/getMessage'({ world, data }) {
    const Traces = tracesOf(world, data.order_sn)
    return { Success: Traces.length > 0, Traces }
  },
})
