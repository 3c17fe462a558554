/*
 * Times the phone app's start and the opening of pages on a growing stack, all through the round's
 * `load` and `tap`.
 */
import type { Bench, Round } from './bench'

const FIRST_PAGE = 'nav [aria-current=page]'
const STACK = '/#/gallery/stack'
const PAGE = 'demo'
const OPEN = '打开下一页'

/**
 * Returns the last time only; the earlier taps load the code and build the stack. With 50, the
 * first page and 49 openings lie beneath the one that is timed.
 */
async function openTimes({ load, tap }: Round, times: number): Promise<number> {
  await load(STACK, `.${PAGE}`)
  let last = 0
  for (let time = 0; time < times; time++) last = await tap(OPEN, PAGE)
  return last
}

export default [
  {
    name: 'Phone app, cold start to the first page',
    limit: 2000,
    run: ({ load }) => load('/', FIRST_PAGE),
  },
  {
    name: 'Phone app, warm start to the first page',
    limit: 1000,
    async run({ load, inNewTab }) {
      await load('/', FIRST_PAGE)
      return (await inNewTab()).load('/', FIRST_PAGE)
    },
  },
  { name: 'Opening a page that is already loaded', limit: 100, run: (round) => openTimes(round, 3) },
  { name: 'Opening a page above 50 others', limit: 100, run: (round) => openTimes(round, 50) },
] satisfies Bench[]
