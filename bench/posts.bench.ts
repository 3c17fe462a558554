import { posts } from '../sandbox/world/community/posts'
import type { Bench, Round } from './bench'
import { scrollToEnd } from './scrollToEnd'

const POSTS = 500

interface Figures {
  slowFrameMs: number
  elements: number
  layoutShift: number
  heapMb: number
}

/** Scrolls through mixed rows that load page by page, down to the last one. */
async function scroll({ page, sandbox, load }: Round): Promise<Figures> {
  const { all } = posts(sandbox.world)
  const open = all.filter(({ id }) => id > 8000 || id < 7014)
  all.splice(
    0,
    all.length,
    ...[...open, ...open.map((post) => ({ ...post, id: post.id + 10_000 }))].slice(0, POSTS),
  )
  await load('/hybrid/html/cmty/index.html#/gallery/posts?all=1&APP_ENV=test', '.post-card')

  const figures = await scrollToEnd(page.locator('.scroller').last())

  const session = await page.context().newCDPSession(page)
  await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  return { ...figures, heapMb: usedSize / 2 ** 20 }
}

/** One scroll takes minutes, so the first of these benches measures for all four, round by round. */
const measured: Figures[] = []

function figure(name: keyof Figures): Bench['run'] {
  let rounds = 0
  return async (round) => (measured[rounds++] ??= await scroll(round))[name]
}

export default [
  { name: `Posts, scrolled to the ${POSTS}th: 95 of 100 frames`, limit: 33, run: figure('slowFrameMs') },
  { name: 'Posts: most elements at once', unit: 'elements', limit: 1400, run: figure('elements') },
  { name: 'Posts: layout shift', unit: 'thousandths', limit: 50, run: figure('layoutShift') },
  { name: 'Posts: heap at the end', unit: 'MB', limit: 60, run: figure('heapMb') },
] satisfies Bench[]
