/*
 * Serves short clips from the folder beside the code, in ranges so that a player can jump.
 */
import { readFile } from 'node:fs/promises'
import { answers, open, refuse } from '../frame'
import { replyInRanges } from '../ranges'

/** Short rides: "ride-0.webm" to "ride-2.webm". */
export default answers({
  'GET /sandbox/videos/*': open(async (call) => {
    // Only the matched file name goes into the path on disk.
    const [, name] = /\/(ride-[0-2]\.webm)$/.exec(call.path) ?? refuse(404, 'There is no such video.')
    return replyInRanges(await readFile(`${import.meta.dirname}/videos/${name}`), 'video/webm', call)
  }),
})
