import { answers, open, reply } from '../frame'

export default answers({
  /** An empty document of the app's origin, from which journeys fill its storage. */
  'GET /sandbox/blank': open(() => reply('<link rel="icon" href="data:,">', { type: 'text/html' })),
})
