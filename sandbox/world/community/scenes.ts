import { Random } from '../random'
import {
  arcs,
  coast,
  desert,
  flowers,
  forest,
  hairpins,
  lake,
  mountains,
  plain,
  rain,
  snow,
} from './drawing/nature'
import { bridge, camp, city, garage, shop, still, tunnel } from './drawing/places'
import { lights, Sketch } from './drawing/sketch'

const sizes = [
  [800, 600],
  [800, 600],
  [800, 800],
  [720, 960],
  [960, 640],
] as const

/** The random seed of a scene. The number goes first, because names that differ only at the end would draw alike. */
const strand = (name: string): string => name.split('-').reverse().join()

/** Scenes that serve as banners, where an upright one would lose its subject to the crop. */
const WIDE = /^(garage|still|shop)\b|:wide-/

/** Width and height of a picture, so that lists can leave room for it. */
export const sizeOf = (name: string): readonly [number, number] =>
  WIDE.test(name) ? [960, 640] : new Random(`${strand(name)} size`).pick(sizes)

const lightOf = (name: string, draw: Scene) => lights[new Random(`${strand(name)} light`).pick(draw.lights)]

/** A dark colour of the scene at an address; that of dawn for any other picture. */
export function colourOf(address: string): string {
  const [, name = '', kind = ''] = /scene-((\w+)[^/]*?)\.svg/.exec(address) ?? []
  const draw = scenes[kind]
  return (draw ? lightOf(name, draw) : lights.dawn).road
}

/** Draws "lake-12", "lake:wide-12", or "still:wrench-3" with something of the emoji set. */
export function scene(name: string): string | undefined {
  const [, kind = '', thing] = /^(\w+)(?::([\w-]+?))?-\d+$/.exec(name) ?? []
  const draw = scenes[kind]
  if (!draw) return undefined
  const [width, height] = sizeOf(name)
  const sketch = new Sketch(strand(name), width, height, lightOf(name, draw))
  draw.draw(sketch, thing)
  return String(sketch)
}

interface Scene {
  lights: (keyof typeof lights)[]
  draw: (sketch: Sketch, thing?: string) => void
}

const day: Scene['lights'] = ['dawn', 'noon', 'dusk', 'green']

const scenes: Record<string, Scene> = {
  dawn: { lights: ['dawn'], draw: mountains },
  noon: { lights: ['noon', 'green'], draw: mountains },
  dusk: { lights: ['dusk', 'gold'], draw: mountains },
  night: {
    lights: ['night'],
    draw: (sketch) => (sketch.random.chance(0.5) ? city(sketch) : mountains(sketch)),
  },
  ridge: { lights: day, draw: hairpins },
  forest: { lights: ['green', 'dawn', 'noon'], draw: forest },
  lake: { lights: day, draw: lake },
  river: { lights: day, draw: lake },
  coast: { lights: ['noon', 'dusk', 'gold', 'dawn'], draw: coast },
  city: { lights: ['night', 'dusk', 'dawn'], draw: city },
  bridge: { lights: ['dusk', 'noon', 'night', 'dawn'], draw: bridge },
  tunnel: { lights: ['noon', 'gold', 'dusk'], draw: tunnel },
  grassland: { lights: ['green', 'noon', 'gold'], draw: (sketch) => plain(sketch) },
  meadow: { lights: ['green', 'noon'], draw: (sketch) => flowers(plain(sketch)) },
  rainbow: { lights: ['green', 'grey'], draw: (sketch) => plain(sketch, arcs) },
  desert: { lights: ['gold', 'dawn'], draw: desert },
  snow: { lights: ['pale'], draw: snow },
  rain: { lights: ['grey'], draw: rain },
  camp: { lights: ['night', 'dusk'], draw: camp },
  garage: { lights: ['gold', 'noon', 'dusk'], draw: garage },
  shop: { lights: day, draw: shop },
  still: { lights: ['dawn', 'noon', 'dusk', 'green', 'gold'], draw: still },
}
