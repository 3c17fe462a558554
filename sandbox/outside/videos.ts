import { readFile } from 'node:fs/promises'
import { answers, open, refuse, reply } from '../frame'

/** Short rides: "ride-0.webm" to "ride-2.webm". Players ask for the part that they want to jump to. */
export default answers({
  'GET /sandbox/videos/*': open(async ({ path, headers }) => {
    const [, name] = /\/(ride-[0-2]\.webm)$/.exec(path) ?? refuse(404, 'There is no such video.')
    const file = await readFile(`${import.meta.dirname}/videos/${name}`)
    const type = 'video/webm'
    const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? '') ?? []
    if (from === undefined) return reply(file, { type, headers: { 'accept-ranges': 'bytes' } })
    const [first, last] = [Number(from), to ? Math.min(Number(to), file.length - 1) : file.length - 1]
    return reply(file.subarray(first, last + 1), {
      type,
      status: 206,
      headers: { 'accept-ranges': 'bytes', 'content-range': `bytes ${first}-${last}/${file.length}` },
    })
  }),
})
