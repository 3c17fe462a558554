/*
 * Mounts `MemberPins` on a fake map and checks which markers are on it after mounting, after the
 * members change and after unmounting. The fake `Marker` and the fake map share the set `onMap`,
 * which `shown` turns into texts such as "a 120".
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { LngLat } from '@/phone/core/geo'
import { DRAWN_MAP } from '@/phone/map'
import MemberPins from './MemberPins.vue'
import { readMember } from './model'

const onMap = new Set<Marker>()

class Marker {
  constructor(readonly options: { position: LngLat; content: HTMLElement }) {}
  /**
   * Writes into `options`, where `shown` reads the position, so a moved marker needs no new one.
   */
  setPosition = (position: LngLat) => (this.options.position = position)
  /**
   * Takes the marker off whatever the argument is; only `map.add` puts one on.
   */
  setMap = () => onMap.delete(this)
}

const drawn = { maps: { Marker }, map: { add: (marker: Marker) => onMap.add(marker), getZoom: vi.fn() } }

const at = (longitudes: Record<string, number>) =>
  Object.entries(longitudes).map(([id, lng]) =>
    readMember({ memberId: id, nickName: id, userImg: `/${id}.png`, lng, lat: 30 }),
  )
const shown = () =>
  [...onMap].map(({ options }) => `${options.content.querySelector('img')?.alt} ${options.position[0]}`)

it('shows the members who have a position, and follows them', async () => {
  // The longitude 0 stands for a member without a position, so "c" gets no marker yet.
  const members = shallowRef(at({ a: 120, b: 121, c: 0 }))
  const pins = mount(MemberPins, {
    props: { profiles: members.value, getMembers: () => members.value },
    global: { provide: { [DRAWN_MAP]: shallowRef(drawn) } },
  })
  await nextTick()
  expect(shown()).toEqual(['a 120', 'b 121'])

  members.value = at({ a: 122, b: 0, c: 123 })
  await nextTick()
  expect(shown()).toEqual(['a 122', 'c 123'])

  pins.unmount()
  expect(shown()).toEqual([])
})
