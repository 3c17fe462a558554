import { type CDPSession, expect } from '@playwright/test'
import { firstRoute, openPage, showPage, topPage } from '../journeys/openPage'
import { atRest } from '../journeys/rest'
import { loadExamples } from '../sandbox/features'
import type { App } from '../sandbox/pageTables'
import type { Bench, Round } from './bench'

const PAGES = 200
/** These load the pages' code and fill the caches. */
const WARM_UP_LAPS = 3

/** Pages that hold on to much: maps, charts, players, editors, long lists, timers. */
const ROUTES: Record<App, string[]> = {
  phone: [
    'pages/home/userCar/vehicleLocalization',
    'pages/home/userCar/pastTrip',
    'pages/baseInfo/itineraryDetails/itineraryDetails',
    'pages/baseInfo/setDeviceFence/setDeviceFence',
    'pages/baseInfo/carMessage/carMessage',
    'pages/home/userCar/carSetting',
    'pages/home/userPage/messageCenter',
    'pages/baseInfo/myGarage/myGarage',
    'pages/ridingReport/ridingReport',
    'pages/webview/webview2',
  ],
  community: [
    'packageA/post-page/post-page',
    'packageA/forum-detail/index',
    'packageA/topic/topic-detail',
    'packageA/ucard/ucard',
    'packageA/im/chat',
    'packageC/immersive-browse/immersive-browse',
    'user/publish/publish',
    'packageB/product/product',
    'packageB/seckill/list',
    'packageC/activity/detail',
  ],
}

interface Held {
  heapKb: number
  elements: number
  listeners: number
}

interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } }
  nodes: number[]
}

/** The heap's plain size would keep growing by the code that the engine optimises, so only the app's data counts. */
async function weighData(session: CDPSession): Promise<number> {
  let json = ''
  const collect = ({ chunk }: { chunk: string }) => (json += chunk)
  session.on('HeapProfiler.addHeapSnapshotChunk', collect)
  await session.send('HeapProfiler.takeHeapSnapshot')
  session.off('HeapProfiler.addHeapSnapshotChunk', collect)

  const { snapshot, nodes }: HeapSnapshot = JSON.parse(json)
  const { node_fields: fields, node_types: types } = snapshot.meta
  const isData = types[0].map((type) => /^(object|closure|array)$|string/.test(type))
  const [typeAt, sizeAt] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let bytes = 0
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (isData[nodes[node + typeAt] ?? 0]) bytes += nodes[node + sizeAt] ?? 0
  }
  return bytes / 1024
}

/** What the tab holds on to, also outside its document. */
async function sample({ page, phone }: Round): Promise<Held> {
  await atRest(page)
  // The console would hold on to every response that was logged.
  await phone.send('Runtime.discardConsoleEntries')
  await phone.send('HeapProfiler.collectGarbage')
  const heapKb = await weighData(phone)
  const { nodes, jsEventListeners } = await phone.send('Memory.getDOMCounters')
  return { heapKb, elements: nodes, listeners: jsEventListeners }
}

async function openAndClose(round: Round, app: App): Promise<{ before: Held; after: Held }> {
  const { page, sandbox } = round
  const examples = await loadExamples(app === 'phone' ? 'telematics' : 'community')
  await page.emulateMedia({ reducedMotion: 'reduce' })
  const scene = await openPage(page, sandbox, { app, route: firstRoute(app) })

  async function walk(laps: number): Promise<Held> {
    for (const route of Array.from({ length: laps }, () => ROUTES[app]).flat()) {
      await showPage(page, scene, { app, route, example: [examples[route]].flat()[0] })
      await atRest(page)
      await page.evaluate(() => history.back())
      await expect(topPage(page)).toHaveAttribute('data-page', firstRoute(app))
    }
    return sample(round)
  }
  return { before: await walk(WARM_UP_LAPS), after: await walk(PAGES / ROUTES[app].length) }
}

/** The walk is long and its figures don't depend on speed, so one serves all of them in every round. */
function benchesOf(app: App, title: string): Bench[] {
  let walked: ReturnType<typeof openAndClose> | undefined
  const growth = (figure: keyof Held, name: string, unit: string, limit: number): Bench => ({
    name: `${title}, ${PAGES} pages opened and closed: ${name}`,
    unit,
    limit,
    unthrottled: true,
    async run(round) {
      const { before, after } = await (walked ??= openAndClose(round, app))
      return after[figure] - before[figure]
    },
  })
  // The live page below changes a little. A page that leaks does so in each of its 20 laps.
  return [
    growth('heapKb', 'heap', 'KB more', 500),
    growth('elements', 'elements', 'more', 100),
    growth('listeners', 'listeners', 'more', 15),
  ]
}

export default [...benchesOf('phone', 'Phone app'), ...benchesOf('community', 'Community')]
