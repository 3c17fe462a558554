import { readFile } from 'node:fs/promises'
import { answers, open, reply } from '../frame'

/** The rider's handbook, a document of several pages. */
export default answers({
  'GET /sandbox/files/manual.pdf': open(async () =>
    reply(await readFile(`${import.meta.dirname}/manual.pdf`), { type: 'application/pdf' }),
  ),
})
