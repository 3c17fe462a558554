import { answers, open, refuse, reply } from '../frame'
import { uploads } from '../world/uploads'

/** An upload opened as a document (SVG, HTML) runs no script and has no access to the app's origin. */
const NO_SCRIPT = { 'content-security-policy': 'sandbox', 'x-content-type-options': 'nosniff' }

export default answers({
  'GET /sandbox/uploads/*': open(async ({ path, world }) => {
    const file = uploads(world).find(path) ?? refuse(404, 'There is no such file.')
    return reply(new Uint8Array(await file.arrayBuffer()), {
      type: file.type || 'application/octet-stream',
      headers: NO_SCRIPT,
    })
  }),
})
