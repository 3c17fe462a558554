/*
 * Paints built-up places, a camp and indoor scenes on a sketch, from back to front, with the
 * shared parts for sky, houses, roads and riders. Outdoor scenes mostly begin with `sky`, while
 * `tunnel`, `garage` and `still` fill the whole picture themselves. `garage` and `still` also
 * place emoji pictures, which `emojiPicture` wraps as an SVG of their own. Sizes given as bare
 * numbers do not scale with the sketch.
 */
import { emojiPicture, hills, maybeRider, rider, road, sky, skyline, trees } from './parts'
import { lights, type Sketch } from './sketch'

export function city(sketch: Sketch): void {
  const { width, height, light } = sketch
  const horizon = height * 0.66
  sky(sketch, horizon)
  skyline(sketch, horizon, height * 0.36, light.land[0], false)
  skyline(sketch, horizon, height * 0.3, light.land[2], true)
  sketch.box(0, horizon, width, height - horizon, light.land[1])
  road(sketch, horizon)
  for (const side of [0.12, 0.28, 0.72, 0.88]) {
    // Lamps further from the middle count as nearer, so they stand lower and taller. At 0.12 the
    // foot is at about 0.85 of the height and the post 0.21 high; at 0.28 these are 0.77 and 0.12.
    const foot = horizon + (height - horizon) * Math.abs(side - 0.5) * 1.5
    const tall = height * 0.55 * Math.abs(side - 0.5)
    sketch
      .box(width * side, foot - tall, 5, tall, light.land[2])
      .disc(width * side + 2, foot - tall, 9, '#FFE7A6')
  }
  maybeRider(sketch)
}

export function bridge(sketch: Sketch): void {
  const { width, height, light } = sketch
  const [water, deck] = [height * 0.7, height * 0.56]
  sky(sketch, water)
  skyline(sketch, water, height * 0.18, light.land[0], light === lights.night)
  sketch.box(0, water, width, height - water, sketch.fade(light.water, light.land[1]))
  for (const tower of [0.28, 0.72]) {
    // The tower starts at 0.2 of the height and is 0.56 high, so it reaches 0.06 below the water
    // line.
    sketch.box(width * tower - 9, height * 0.2, 18, water - height * 0.14, '#E8593B')
    // Each pass draws a pair of ropes from the tower down to the deck, the wider pairs fixed
    // lower. The widest reaches 0.208 of the width, just short of the 0.22 halfway to the other
    // tower.
    for (let rope = 1; rope < 9; rope++) {
      const reach = width * 0.026 * rope
      const y = height * (0.22 + 0.014 * rope)
      sketch.add(
        `<path stroke="#FFF" stroke-width="2" opacity=".75" d="M${width * tower - reach} ${deck}L${width * tower} ${y}L${width * tower + reach} ${deck}" fill="none"/>`,
      )
    }
  }
  // Comes after the towers and ropes, so that the deck crosses in front of them and covers the
  // rope ends.
  sketch.box(0, deck, width, height * 0.034, light.road).box(0, deck - 5, width, 5, '#F7F2EA')
  hills(sketch, height, height * 0.08, 3, light.land[2])
}

export function tunnel(sketch: Sketch): void {
  const { width, height, light } = sketch
  sketch.box(0, 0, width, height, '#1B1C2C')
  const [x, foot, radius] = [width * sketch.random.between(0.42, 0.58), height * 0.66, height * 0.19]
  // The glow goes from the largest, faintest disc to the smallest, so the light grows stronger
  // towards the opening.
  for (const [size, opacity] of [
    [2.5, 0.08],
    [1.9, 0.12],
    [1.4, 0.2],
  ] as const) {
    sketch.disc(x, foot - radius * 0.5, radius * size, light.sky[1], `opacity="${opacity}"`)
  }
  sketch.disc(x, foot - radius * 0.5, radius, sketch.fade(...light.sky))
  sketch.shape(
    [
      [x - radius, foot - radius * 0.2],
      [x - radius * 0.3, foot - radius * 0.7],
      [x + radius * 0.2, foot - radius * 0.3],
      [x + radius * 0.6, foot - radius * 0.6],
      [x + radius, foot - radius * 0.2],
      [x + radius, foot],
      [x - radius, foot],
    ],
    light.land[1],
  )
  // The opening is a full disc that reaches half a radius below `foot`. The floor has to follow it
  // to cut that part off.
  sketch.box(0, foot, width, height - foot, '#12131F')
  sketch.shape(
    [
      [x - radius * 0.4, foot],
      [x + radius * 0.4, foot],
      [width * 0.9, height],
      [width * 0.1, height],
    ],
    '#2A2B3E',
  )
  sketch.shape(
    [
      [x - 3, foot],
      [x + 3, foot],
      [width * 0.515, height],
      [width * 0.485, height],
    ],
    '#FFCF70',
  )
  for (const side of [-1, 1]) {
    // Lamps move outwards and upwards and grow as they come nearer: the first is 1.32 radii to the
    // side with a size of 5, the fifth 3 radii with a size of 13.
    for (let lamp = 1; lamp < 6; lamp++) {
      sketch.disc(
        x + side * radius * (0.9 + lamp * 0.42),
        foot - radius * (1 + lamp * 0.3),
        3 + lamp * 2,
        '#FFE2A0',
        'opacity=".85"',
      )
    }
  }
}

export function camp(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const horizon = height * 0.64
  sky(sketch, horizon)
  hills(sketch, horizon, height * 0.3, 5, light.land[0])
  trees(sketch, horizon + 8, height * 0.17, 14, light.land[1])
  // Covers the feet of the trees, which stand 8 below the horizon.
  sketch.box(0, horizon, width, height - horizon, light.land[2])
  const x = width * random.between(0.14, 0.3)
  const size = width * 0.4
  sketch.disc(x + size / 2, height * 0.76, size * 0.7, '#FFC76B', 'opacity=".16"')
  sketch.shape(
    [
      [x, height * 0.88],
      [x + size * 0.5, height * 0.6],
      [x + size, height * 0.88],
    ],
    '#FF8A4C',
  )
  sketch.shape(
    [
      [x + size * 0.34, height * 0.88],
      [x + size * 0.5, height * 0.62],
      [x + size * 0.66, height * 0.88],
    ],
    '#FFE3A3',
  )
  // The tent ends between 0.54 and 0.7 of the width and the rider starts at 0.62, so they can
  // overlap. Drawing the rider last puts it in front.
  rider(sketch, 0.3, 0.62)
}

export function garage(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const floor = height * 0.74
  sketch.box(0, 0, width, height, sketch.fade(light.sky[1], light.sky[0]))
  sketch.box(width * 0.08, height * 0.1, width * 0.5, height * 0.3, '#FFF', 'opacity=".5"')
  // Shuffling and then cutting gives four different tools. The last one ends at 0.11 + 0.36 + 0.09
  // = 0.56 of the width, inside the board that ends at 0.58.
  for (const [place, tool] of random
    .shuffle(['wrench', 'screwdriver', 'hammer', 'toolbox', 'gloves'])
    .slice(0, 4)
    .entries()) {
    sketch.picture(
      emojiPicture(tool),
      width * (0.11 + 0.12 * place),
      height * 0.17,
      width * 0.09,
      width * 0.09,
    )
  }
  sketch.box(width * 0.66, height * 0.3, width * 0.27, 10, light.land[2])
  for (const [place, thing] of random
    .shuffle(['oil-drum', 'rescue-workers-helmet', 'potted-plant', 'radio'])
    .slice(0, 2)
    .entries()) {
    const size = width * 0.11
    // Subtracting `size` stands the things on the shelf, whose top is at 0.3 of the height.
    sketch.picture(emojiPicture(thing), width * (0.68 + 0.13 * place), height * 0.3 - size, size, size)
  }
  sketch.box(0, floor, width, height - floor, light.land[1])
  rider(sketch, 0.46, random.between(0.24, 0.3))
}

/** A dealer's front, with motorcycles behind its glass. It holds when cropped to a square. */
export function shop(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const [left, wide, roof, ground] = [width * 0.2, width * 0.6, height * 0.26, height * 0.86]
  const glass = roof + height * 0.17
  sky(sketch, ground)
  skyline(sketch, ground, height * 0.5, light.land[0], false)
  sketch
    .box(0, ground, width, height - ground, light.road)
    .box(left, roof, wide, ground - roof, '#F4F1EC')
    .box(left - 14, roof, wide + 28, glass - roof - 14, random.pick(['#070C27', '#23305F', '#30333F']))
    .box(left - 14, glass - 22, wide + 28, 12, '#FF6F2E')
    .add(
      `<text x="${width / 2}" y="${roof + 64}" text-anchor="middle" font-family="sans-serif" font-size="56" font-weight="700" letter-spacing="6" fill="#FFF">MOTO</text>`,
    )
    .box(left + 20, glass + 10, wide - 40, ground - glass - 10, sketch.fade('#FFF3D6', '#FFD9A0'))
  for (const post of [0.5, 0.96, 0.04])
    sketch.box(left + wide * post - 4, glass + 10, 8, ground - glass - 10, '#30333F')
  // The riders span 0.24 to 0.48 and 0.52 to 0.76 of the width, one on either side of the middle
  // post and both within the front, which runs from 0.2 to 0.8.
  for (const x of [0.24, 0.52]) rider(sketch, 0.24, x)
}

export function still(sketch: Sketch, thing = ''): void {
  const { width, height, light, random } = sketch
  const table = height * 0.64
  sketch.box(0, 0, width, height, sketch.fade(light.sky[1], light.sky[0]))
  // A slanted patch of light that shifts left by 0.3 of the width on its way down to the table.
  // With a small `pane` its lower end leaves the picture.
  const pane = width * random.between(0.1, 0.5)
  sketch.shape(
    [
      [pane, 0],
      [pane + width * 0.2, 0],
      [pane - width * 0.1, table],
      [pane - width * 0.3, table],
    ],
    '#FFF',
    'opacity=".3"',
  )
  sketch.box(0, table, width, height - table, light.land[0]).box(0, table, width, 8, '#FFF', 'opacity=".35"')
  // Measuring by the shorter side makes the thing fit both wide and tall pictures.
  const size = Math.min(width, height) * 0.6
  // About a third of the thing hangs below the table's far edge, so it seems to stand on the
  // surface. Its shadow lies 0.27 of `size` below that edge and is added first, to stay
  // underneath.
  const [x, y] = [width / 2 - size / 2 + width * random.between(-0.08, 0.08), table - size * 0.68]
  sketch.add(
    `<ellipse cx="${x + size / 2}" cy="${y + size * 0.95}" rx="${size * 0.42}" ry="${size * 0.06}" opacity=".22"/>`,
  )
  sketch.picture(emojiPicture(thing), x, y, size, size)
}
