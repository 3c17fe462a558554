/*
 * Paints outdoor scenes by adding SVG shapes to a sketch from back to front, so the order of the
 * calls decides what covers what. Positions are largely shares of the width and height, and
 * `light.land` supplies the land colours from far to near. Random draws come from the sketch's own
 * generator in one sequence, so adding, dropping or moving a draw changes what comes after it.
 * `arcs` and `flowers` paint no background of their own, and `plain` has room for such a layer
 * behind its hills.
 */
import { hills, maybeRider, pine, rider, ridge, road, sky, skyline, trees } from './parts'
import { lights, type Sketch } from './sketch'

export function mountains(sketch: Sketch): void {
  const { height, light } = sketch
  const horizon = height * 0.62
  sky(sketch, horizon)
  hills(sketch, horizon, height * 0.34, 5, light.land[0])
  hills(sketch, horizon + height * 0.06, height * 0.22, 7, light.land[1])
  hills(sketch, horizon + height * 0.1, height * 0.07, 4, light.land[2])
  road(sketch, horizon + height * 0.08)
  maybeRider(sketch)
}

export function hairpins(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const horizon = height * 0.42
  sky(sketch, horizon)
  hills(sketch, horizon, height * 0.24, 5, light.land[0])
  hills(sketch, horizon + height * 0.08, height * 0.12, 6, light.land[1])
  hills(sketch, height * 0.6, height * 0.1, 3, light.land[2])
  const turns = 5
  const left = width * random.between(0.16, 0.3)
  const line = Array.from({ length: turns }, (_, turn) => {
    // The power of 1.3 widens the gaps towards the viewer: the five turns lie at about 0.60, 0.67,
    // 0.76, 0.88 and 1.00 of the height.
    const y = height * (0.6 + 0.4 * (turn / (turns - 1)) ** 1.3)
    const reach = width * (0.14 + 0.13 * turn)
    // Odd turns share one left side, while even turns swing out by 0.14, 0.40 and 0.66 of the
    // width. Even with `left` at 0.3 the last turn stays inside the picture, at 0.96.
    const x = turn % 2 ? left : left + reach
    // The first point is a plain `M`; the others are `S` curves, with a control point before the
    // end point. That control point lies outside the bend, 30 further for each turn, and `S`
    // mirrors it into the next curve, which keeps the joins smooth.
    return `${turn ? 'S' : 'M'}${turn ? `${(x + (turn % 2 ? -30 : 30) * turn).toFixed()} ${(y - 26).toFixed()} ` : ''}${x.toFixed()} ${y.toFixed()}`
  }).join('')
  const stroke = (colour: string, thick: number, more = '') =>
    `<path fill="none" stroke="${colour}" stroke-width="${thick}" stroke-linecap="round" ${more} d="${line}"/>`
  // One line is stroked three times. The pale stroke is wider by 0.008 of the width, which leaves
  // an edge of 0.004 on both sides of the road.
  sketch.add(stroke('#FFFFFF', width * 0.044, 'opacity=".25"')).add(stroke(light.road, width * 0.036))
  sketch.add(stroke('#FFCF70', width * 0.004, 'stroke-dasharray="16 14"'))
}

export function forest(sketch: Sketch): void {
  const { width, height, light } = sketch
  const horizon = height * 0.6
  sky(sketch, horizon)
  hills(sketch, horizon, height * 0.2, 4, light.land[0])
  trees(sketch, horizon + 6, height * 0.2, 16, light.land[1])
  // The trees stand 6 below the horizon, and this ground in their own colour covers their feet, so
  // no edge shows between them.
  sketch.box(0, horizon, width, height - horizon, light.land[1])
  road(sketch, horizon + 4)
  for (const side of [0.02, 0.12, 0.9, 0.99]) {
    pine(sketch, width * side, height * 0.9, height * sketch.random.between(0.5, 0.72), light.land[2])
  }
  maybeRider(sketch)
}

export function lake(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const shore = height * 0.56
  sky(sketch, shore)
  // Both ridges are kept because the same points serve again for the reflections.
  const far = ridge(sketch, shore, height * 0.26, 5)
  const near = ridge(sketch, shore, height * 0.1, 8)
  sketch.shape([[0, shore], ...far, [width, shore]], light.land[0])
  sketch.shape([[0, shore], ...near, [width, shore]], light.land[1])
  sketch.box(0, shore, width, height - shore, sketch.fade(light.water, light.sky[0]))
  // Turns a ridge upside down about the shore at 0.7 of its height: a point 100 above the water
  // lands 70 below it. The reflections have to follow the water box, which would cover them.
  const mirrored = (line: [number, number][]): [number, number][] =>
    line.map(([x, y]) => [x, shore + (shore - y) * 0.7])
  sketch.shape([[0, shore], ...mirrored(far), [width, shore]], light.land[0], 'opacity=".35"')
  sketch.shape([[0, shore], ...mirrored(near), [width, shore]], light.land[1], 'opacity=".4"')
  for (let wave = 0; wave < 9; wave++) {
    const [x, y] = [random.between(0, width * 0.8), random.between(shore + 20, height * 0.86)]
    sketch.box(x, y, random.between(40, 150), 3, '#FFF', 'opacity=".35"')
  }
  hills(sketch, height * 0.84, height * 0.05, 3, light.land[2])
  if (random.chance(0.5)) rider(sketch, 0.36)
  else pine(sketch, width * random.between(0.78, 0.9), height * 0.88, height * 0.5, light.land[2])
}

export function coast(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const horizon = height * 0.46
  sky(sketch, horizon)
  sketch.box(0, horizon, width, height - horizon, sketch.fade(light.water, lights.noon.water))
  for (let wave = 0; wave < 14; wave++) {
    const y = horizon + (height * 0.34 * (wave + 1)) / 14
    sketch.box(
      random.between(-40, width * 0.7),
      y,
      random.between(60, 240),
      3 + wave / 5,
      '#FFF',
      'opacity=".4"',
    )
  }
  sketch.shape(
    [
      [width * 0.62, horizon],
      [width * 0.78, horizon - height * 0.1],
      [width, horizon - height * 0.16],
      [width, horizon],
    ],
    light.land[1],
  )
  const beach: [number, number][] = [
    [0, height],
    [0, height * 0.8],
    [width * 0.4, height * 0.74],
    [width * 0.74, height * 0.58],
    [width, height * 0.47],
    [width, height],
  ]
  sketch.shape(beach, '#F6DDB4')
  // The road and its dashes share one curve, which runs 20 past both sides so that its cut ends
  // stay out of sight.
  sketch.add(
    `<path fill="none" stroke="${light.road}" stroke-width="${height * 0.09}" d="M-20 ${height * 0.96}Q${width * 0.56} ${height * 0.88} ${width + 20} ${height * 0.58}"/><path fill="none" stroke="#FFCF70" stroke-width="4" stroke-dasharray="34 26" d="M-20 ${height * 0.96}Q${width * 0.56} ${height * 0.88} ${width + 20} ${height * 0.58}"/>`,
  )
  maybeRider(sketch)
}

/**
 * `behind` runs after the sky and before the hills, so the hills hide the lower part of what it
 * draws. The sketch is returned so that a caller can add more on top.
 */
export function plain(sketch: Sketch, behind?: (sketch: Sketch) => void): Sketch {
  const { height, light } = sketch
  const horizon = height * 0.58
  sky(sketch, horizon)
  behind?.(sketch)
  hills(sketch, horizon, height * 0.09, 5, light.land[0])
  hills(sketch, horizon + height * 0.05, height * 0.05, 3, light.land[1])
  road(sketch, horizon + height * 0.02)
  maybeRider(sketch)
  return sketch
}

export function arcs(sketch: Sketch): void {
  const { width, height, random } = sketch
  const x = width * random.between(0.4, 0.7)
  for (const [band, colour] of ['#FF8A80', '#FFC46B', '#FFF08A', '#9BE3A4', '#8CC6FF', '#C3A6F5'].entries()) {
    // The bands are 13 thick and 13 apart, so they touch. They are full circles; passed to `plain`
    // as `behind`, their lower part disappears under the hills. The innermost radius is 0.52 of
    // the height less 65, so the height has to be over 125.
    const radius = height * 0.52 - band * 13
    sketch.disc(x, height * 0.66, radius, 'none', `stroke="${colour}" stroke-width="13" opacity=".7"`)
  }
}

export function flowers(sketch: Sketch): void {
  const { width, height, random } = sketch
  for (let flower = 0; flower < 260; flower++) {
    const depth = random.next()
    const y = height * (0.66 + 0.36 * depth)
    const x = random.between(0, width)
    // Keeps a strip free round the middle, from 0.05 of the width on either side far away to 0.29
    // close up, where `road` takes 0.24. Skipped flowers are not replaced, so 260 is an upper
    // limit.
    if (Math.abs(x / width - 0.5) < 0.05 + 0.24 * depth) continue
    sketch.disc(x, y, 2 + 8 * depth, random.pick(['#FFD54A', '#FFE27A', '#FFF3B8']))
  }
}

export function desert(sketch: Sketch): void {
  const { width, height, light } = sketch
  const horizon = height * 0.5
  sky(sketch, horizon)
  for (const [layer, fill] of light.land.entries()) {
    // The dunes start at 0.54, 0.68 and 0.82 of the height, and each reaches the lower edge, so a
    // nearer one covers the foot of the one behind.
    const top = horizon + height * (0.04 + layer * 0.14)
    const crest = width * sketch.random.between(0.2, 0.8)
    sketch.add(
      `<path fill="${fill}" d="M0 ${height}V${top}Q${crest * 0.6} ${top + 10} ${crest} ${top - height * 0.1}Q${crest + width * 0.1} ${top + 20} ${width} ${top + 12}V${height}z"/>`,
    )
  }
  rider(sketch, 0.3)
}

export function snow(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const horizon = height * 0.6
  sky(sketch, horizon)
  const peaks = ridge(sketch, horizon, height * 0.42, 5)
  sketch.shape([[0, height], ...peaks, [width, height]], light.land[1])
  for (const [index, [x, y]] of peaks.entries()) {
    // `ridge` puts its high points at odd places, so the valleys get no cap.
    if (index % 2 === 0) continue
    const cap = height * 0.11
    sketch.shape(
      [
        [x, y],
        [x + cap * 0.75, y + cap],
        [x + cap * 0.3, y + cap * 0.8],
        [x, y + cap * 1.15],
        [x - cap * 0.3, y + cap * 0.8],
        [x - cap * 0.75, y + cap],
      ],
      '#FFF',
    )
  }
  hills(sketch, horizon + height * 0.09, height * 0.08, 4, light.land[2])
  road(sketch, horizon + height * 0.08)
  maybeRider(sketch)
  for (let flake = 0; flake < 50; flake++) {
    sketch.disc(
      random.between(0, width),
      random.between(0, height),
      random.between(1.5, 5),
      '#FFF',
      'opacity=".85"',
    )
  }
}

export function rain(sketch: Sketch): void {
  const { width, height, light, random } = sketch
  const horizon = height * 0.6
  // Fills the background without `sky`, which would add a sun.
  sketch.box(0, 0, width, height, sketch.fade(...light.sky))
  skyline(sketch, horizon, height * 0.3, light.land[0], false)
  hills(sketch, horizon, height * 0.08, 5, light.land[1])
  sketch.box(0, horizon, width, height - horizon, light.land[1])
  road(sketch, horizon)
  for (let puddle = 0; puddle < 4; puddle++) {
    const [x, y] = [width * random.between(0.3, 0.7), height * random.between(0.76, 0.96)]
    sketch.add(
      `<ellipse cx="${x}" cy="${y}" rx="${random.between(30, 80)}" ry="9" fill="#DCE6F0" opacity=".6"/>`,
    )
  }
  maybeRider(sketch)
  // The drops come last so that they fall in front of the rider too.
  for (let drop = 0; drop < 90; drop++) {
    const [x, y] = [random.between(0, width), random.between(0, height)]
    sketch.add(`<path stroke="#FFF" stroke-width="2" opacity=".5" d="M${x.toFixed()} ${y.toFixed()}l-7 26"/>`)
  }
}
