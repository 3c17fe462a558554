/*
 * Mounts `WebMap` with a `MapMarker` inside it and checks which calls reach the map provider.
 * `load` resolves to fake provider classes, whose constructors note their options in `made` and
 * take their methods from the shared spies in `map` and `marker`. A test therefore needs no handle
 * on an instance, but the spies have to be cleared before each one.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, type PropType } from 'vue'
import { setNetworkStatus } from '@/kit/network'
import type { MapMarkerSpec, MapView } from './drawnMap'
import MapMarker from './MapMarker.vue'
import WebMap from './WebMap.vue'

/**
 * Holds the callback last given to `onShow`, so a test decides when the page shows.
 */
let showPage = () => {}
vi.mock('@/kit/pages/hooks', async (load) => ({
  ...(await load<object>()),
  onShow: (run: () => void) => (showPage = run),
}))

const made = { map: vi.fn(), marker: vi.fn() }
const map = {
  on: vi.fn(),
  add: vi.fn(),
  destroy: vi.fn(),
  getZoom: () => 16,
  setCenter: vi.fn(),
  setZoom: vi.fn(),
  setFitView: vi.fn(),
}
const marker = { setPosition: vi.fn(), setAngle: vi.fn(), setMap: vi.fn() }
const maps = {
  Map: class {
    constructor(_: HTMLElement, options: object) {
      made.map(options)
      Object.assign(this, map)
    }
  },
  Marker: class {
    constructor(options: object) {
      made.marker(options)
      Object.assign(this, marker)
    }
  },
}
const load = vi.fn()

const Page = defineComponent({
  props: {
    view: { type: Object as PropType<MapView>, required: true },
    spot: Object as PropType<MapMarkerSpec>,
    mapId: { type: String, default: 'test_map/key' },
  },
  // Props are read inside the render function, so `setProps` reaches both the map and its marker.
  setup: (props) => () =>
    h(WebMap, { mapId: props.mapId, view: props.view, load }, () => h(MapMarker, { marker: props.spot })),
})

const spot = { lng: '120.1', lat: '30.1', icon: 'car.png', width: 36, height: 24 }

beforeEach(() => {
  vi.clearAllMocks()
  // Clearing forgets calls only; the reset also drops a rejection that an earlier test queued but
  // never used.
  load.mockReset().mockResolvedValue(maps)
  vi.stubGlobal('AMapUI', {})
})
// The network status outlives a mounted page and would leak into the next test.
afterEach(() => setNetworkStatus(undefined))

it('opens at the latest view that was given, and applies the same one again', async () => {
  const page = mount(Page, { props: { view: { center: [1, 2], zoom: 17 } } })
  // This view names no zoom, so the 17 expected below has to come from the first view.
  await page.setProps({ view: { center: [3, 4] } })
  await flushPromises()
  expect(made.map).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ center: [3, 4], zoom: 17 }))

  await page.setProps({ view: { center: [3, 4], zoom: 17 } })
  expect(map.setCenter).toHaveBeenCalledWith([3, 4], true)
  expect(map.setZoom).toHaveBeenCalledWith(17, true)
  // Top 1, right 2, bottom 3 and left 4 go in, so 1, 3, 4, 2 must come out.
  await page.setProps({ view: { fitView: [true, [1, 2, 3, 4], 15] } })
  await flushPromises()
  // The provider wants top, bottom, left and right.
  expect(map.setFitView).toHaveBeenCalledWith(null, true, [1, 3, 4, 2], 15)
})

it('keeps a marker where it was while its place is unknown, and takes it off with its component', async () => {
  const page = mount(Page, { props: { view: {}, spot } })
  await flushPromises()
  // Losing the spot must neither remove the marker nor lead to a second one when the spot returns.
  await page.setProps({ spot: undefined })
  await page.setProps({ spot: { ...spot, angle: 90 } })
  expect(made.marker).toHaveBeenCalledOnce()
  expect(marker.setAngle).toHaveBeenLastCalledWith(90)
  expect(marker.setMap).not.toHaveBeenCalled()
  page.unmount()
  expect(marker.setMap).toHaveBeenCalledWith(null)
  expect(map.destroy).toHaveBeenCalled()
})

it('tries again by itself after a failure on a weak signal, but only while the page shows', async () => {
  vi.useFakeTimers()
  load.mockRejectedValueOnce(new Error('timed out'))
  mount(Page, { props: { view: {} } })
  // Twenty seconds pass without a retry because `showPage` has not run yet.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(made.map).not.toHaveBeenCalled()
  showPage()
  await vi.advanceTimersByTimeAsync(5000)
  expect(made.map).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

it('says that the key is missing, and tries again once the network is back', async () => {
  const page = mount(Page, { props: { view: {}, mapId: 'test_map/' } })
  // Nothing follows the slash in this id, so the error comes before any loading.
  expect(page.findComponent(WebMap).emitted('getError')).toEqual([['缺少高德地图Web端的key值']])
  expect(load).not.toHaveBeenCalled()

  load.mockRejectedValueOnce(new Error('offline'))
  await page.setProps({ mapId: 'test_map/key' })
  await flushPromises()
  expect(made.map).not.toHaveBeenCalled()
  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  await flushPromises()
  expect(made.map).toHaveBeenCalledOnce()
  // The failed attempt must not have reported a ready map.
  expect(page.findComponent(WebMap).emitted('mapReady')).toHaveLength(1)
})
