/*
 * Scrolls through a long list of posts and reads frames, elements, layout shift and heap off the
 * same pass. `sharedFigures` lets the four benches share one measurement per round.
 */
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { type Bench, type Round, sharedFigures } from './bench'
import { scrollToEnd } from './scrollToEnd'
import { serveBitmaps } from './serveBitmaps'

const POSTS = 500
/** Scrolling through all of them takes minutes, so frames are timed where the list is longest. */
const SKIPPED_POSTS = 400
const PAGE_SIZE = 10

/** Scrolls through mixed rows that load page by page, down to the last one. */
async function scroll({ page, sandbox, load }: Round) {
  const { all } = posts(sandbox.world)
  // Some of the samples in between are hidden from other members.
  const open = all.filter(({ id }) => id < SAMPLE.own || id > SAMPLE.deleted)
  // Each post comes twice, the second time with 10,000 added to its id, so 7 returns as 10,007. At
  // least 250 open posts are needed to reach 500.
  const copies = [0, 10_000].flatMap((shift) => open.map((post) => ({ ...post, id: post.id + shift })))
  all.splice(0, all.length, ...copies.slice(0, POSTS))
  if (all.length < POSTS) throw new Error(`The stand-in has only ${all.length} posts.`)

  let pages = 0
  // Adds 1 for each answer with posts. It listens before the page loads, so the first page counts
  // too.
  page.on('response', (response) => (pages += Number(response.url().includes('/indexPostList'))))
  await serveBitmaps(page)
  await load('/hybrid/html/cmty/index.html#/gallery/posts?all=1&APP_ENV=test', '.post-card')

  const scroller = page.locator('.scroller').last()
  while (pages < SKIPPED_POSTS / PAGE_SIZE) {
    // Set up before the scroll that asks for the page, or a quick answer could be missed. The loop
    // ends at 40 pages, which are 400 posts.
    const nextPage = page.waitForResponse(/indexPostList/)
    await page.locator('.paged-rows[aria-busy=false]').waitFor()
    await scroller.evaluate((element) => element.scrollTo(0, element.scrollHeight))
    await nextPage
  }
  const figures = await scrollToEnd(scroller)
  if (pages < POSTS / PAGE_SIZE) throw new Error(`The list stopped after ${pages} pages.`)

  const session = await page.context().newCDPSession(page)
  // Garbage goes first, so the heap shows what is still held.
  await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  return { ...figures, heapMb: usedSize / 2 ** 20 }
}

const figure = sharedFigures(scroll)

export default [
  {
    name: `Posts ${SKIPPED_POSTS} to ${POSTS}, scrolled: 95 of 100 frames`,
    limit: 33,
    run: figure('slowFrameMs'),
  },
  { name: 'Posts: most elements at once', unit: 'elements', limit: 1400, run: figure('elements') },
  { name: 'Posts: layout shift', unit: 'thousandths', limit: 50, run: figure('layoutShift') },
  { name: 'Posts: heap at the end', unit: 'MB', limit: 60, run: figure('heapMb') },
] satisfies Bench[]
