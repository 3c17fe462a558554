import { answers, open, refuse, reply } from '../frame'
import { uploads } from '../world/uploads'

export default answers({
  'GET /sandbox/uploads/*': open(async ({ path, world }) => {
    const file = uploads(world).find(path) ?? refuse(404, 'There is no such file.')
    return reply(new Uint8Array(await file.arrayBuffer()), {
      type: file.type || 'application/octet-stream',
    })
  }),
})
