import { readFile } from 'node:fs/promises'
import { answers, reply } from '../frame'

/** The rider's handbook, a document of several pages. */
export default answers({
  'GET /sandbox/files/manual.pdf': {
    open: true,
    answer: async () =>
      reply(await readFile(`${import.meta.dirname}/manual.pdf`), { type: 'application/pdf' }),
  },
})
