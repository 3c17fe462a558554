/*
 * Turns a horizon or foot line and a few sizes into SVG shapes on a sketch, with the sketch's
 * generator to vary them. `hills` fills the line that `ridge` computes, `trees` repeats `pine`,
 * and `sky` picks stars or clouds by the light. The pieces keep nothing between calls except what
 * the sketch holds, so callers set the layering by calling from back to front.
 */
import { emojiBody, motorcycle } from '../../pictures'
import { lights, type Sketch } from './sketch'

// What several scenes are put together from.

export const emojiPicture = (name: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32" viewBox="0 0 32 32">${emojiBody(name)}</svg>`

const paints = ['red', 'orange', 'green', 'blue', 'white', 'black']

export function sky(sketch: Sketch, horizon: number): Sketch {
  const { width, light, random } = sketch
  sketch.box(0, 0, width, sketch.height, sketch.fade(...light.sky))
  // Night is recognised by identity, so the sketch must hold the `lights.night` object itself; a
  // copy with the same colours would get no stars and might get clouds.
  if (light === lights.night) stars(sketch, horizon)
  // The glow has a radius of 0.24 of the horizon, so with the centre between 0.3 and 0.6 it stays
  // inside the sky, from 0.06 to 0.84.
  const [x, y] = [width * random.between(0.16, 0.84), horizon * random.between(0.3, 0.6)]
  sketch.disc(x, y, horizon * 0.24, light.sun, 'opacity=".22"').disc(x, y, horizon * 0.14, light.sun)
  if (light !== lights.night && random.chance(0.6)) clouds(sketch, horizon)
  return sketch
}

function stars(sketch: Sketch, horizon: number): void {
  for (let star = 0; star < 46; star++) {
    const { random, width } = sketch
    sketch.disc(
      random.between(0, width),
      random.between(0, horizon * 0.8),
      random.between(0.8, 2.4),
      '#FFF',
      'opacity=".8"',
    )
  }
}

function clouds(sketch: Sketch, horizon: number): void {
  for (let cloud = 0; cloud < 3; cloud++) {
    const { random, width } = sketch
    const [x, y, size] = [
      random.between(0, width),
      random.between(0.12, 0.5) * horizon,
      width * random.between(0.05, 0.09),
    ]
    sketch.add(
      `<rect x="${(x - size * 1.6).toFixed()}" y="${y.toFixed()}" width="${(size * 3.2).toFixed()}" height="${(size * 0.5).toFixed()}" rx="${(size * 0.25).toFixed()}" fill="#FFF" opacity=".55"/>`,
    )
    sketch.disc(x - size * 0.4, y + size * 0.1, size * 0.42, '#FFF', 'opacity=".55"')
  }
}

/** A line of hills; `steps` makes it calm or rugged. */
export function ridge(
  { random, width }: Sketch,
  base: number,
  rise: number,
  steps: number,
): [number, number][] {
  // Odd points are peaks and even points valleys. With a base of 600 and a rise of 200, peaks lie
  // at 400 to 480 and valleys at 540 to 600. `steps` must be at least 1, since 0 would divide zero
  // by zero.
  return Array.from({ length: steps + 1 }, (_, step) => [
    (width * step) / steps,
    base - rise * (step % 2 ? random.between(0.6, 1) : random.between(0, 0.3)),
  ])
}

export function hills(
  sketch: Sketch,
  base: number,
  rise: number,
  steps: number,
  fill: string,
  more?: string,
): Sketch {
  const { width, height } = sketch
  // The fill goes down to the lower edge, not just to `base`, so it covers whatever was painted
  // below the ridge.
  return sketch.shape([[0, height], ...ridge(sketch, base, rise, steps), [width, height]], fill, more)
}

/** From the lower edge to the horizon, with its middle line. */
export function road(sketch: Sketch, horizon: number): Sketch {
  const { width, height, light, random } = sketch
  const [end, bend] = [width * random.between(0.4, 0.6), width * random.between(0.34, 0.66)]
  const middle = horizon + (height - horizon) * 0.42
  // The road narrows from 0.48 of the width at the lower edge to 0.012 at the horizon. The dashes
  // end at 0.006 past `end`, the centre of that narrow end, and follow the same bend.
  return sketch
    .add(
      `<path fill="${light.road}" d="M${width * 0.26} ${height}Q${bend - 20} ${middle} ${end} ${horizon}h${width * 0.012}Q${bend + width * 0.1} ${middle} ${width * 0.74} ${height}z"/>`,
    )
    .add(
      `<path fill="none" stroke="#FFCF70" stroke-width="${width * 0.008}" stroke-dasharray="${width * 0.045} ${width * 0.035}" d="M${width * 0.5} ${height}Q${bend + width * 0.035} ${middle} ${end + width * 0.006} ${horizon + 8}"/>`,
    )
}

/**
 * Without `x` the default takes a random draw before those in the body, so passing a position also
 * shifts the draws that follow. `size` is a share of the width: 0.34 of 1000 gives 340 by about
 * 235.
 */
export function rider(sketch: Sketch, size = 0.34, x = sketch.random.between(0.18, 0.48)): Sketch {
  const { width, height, random } = sketch
  const [w, h] = [width * size, width * size * 0.69]
  const [left, top] = [width * x, height * random.between(0.82, 0.86) - h]
  return sketch
    .add(
      `<ellipse cx="${(left + w / 2).toFixed()}" cy="${(top + h * 0.96).toFixed()}" rx="${(w * 0.48).toFixed()}" ry="${(h * 0.07).toFixed()}" opacity=".28"/>`,
    )
    .picture(motorcycle(random.pick(paints)) ?? '', left, top, w, h)
}

export function maybeRider(sketch: Sketch): void {
  if (sketch.random.chance(0.4)) rider(sketch)
}

export function pine(sketch: Sketch, x: number, foot: number, size: number, fill: string): void {
  // Each tier is 0.46 of `size` high and starts below the tip of the one beneath it. The top one
  // ends at 0.54 + 0.46, so the whole tree is exactly `size` high.
  for (const [up, wide] of [
    [0, 0.34],
    [0.28, 0.27],
    [0.54, 0.19],
  ] as const) {
    const y = foot - size * up
    sketch.shape(
      [
        [x - size * wide, y],
        [x, y - size * 0.46],
        [x + size * wide, y],
      ],
      fill,
    )
  }
}

export function trees(sketch: Sketch, foot: number, size: number, count: number, fill: string): void {
  const { width, random } = sketch
  for (let tree = 0; tree < count; tree++) {
    // Each tree stays in its own slot, which prevents clumps: with slots of 100 the first stands
    // between 20 and 80.
    const x = (width * (tree + random.between(0.2, 0.8))) / count
    pine(sketch, x, foot, size * random.between(0.75, 1.2), fill)
  }
}

export function skyline(sketch: Sketch, foot: number, tall: number, fill: string, isLit: boolean): void {
  const { width, random } = sketch
  for (let x = -10; x < width;) {
    const [w, h] = [width * random.between(0.06, 0.13), tall * random.between(0.4, 1)]
    sketch.box(x, foot - h, w, h + 2, fill)
    // Unlit houses skip the loop and its draws, so `isLit` also changes the random values used
    // after it.
    for (let y = foot - h + 16; isLit && y < foot - 14; y += 24) {
      for (let window = x + 10; window < x + w - 12; window += 18) {
        if (random.chance(0.42)) sketch.box(window, y, 8, 11, '#FFDF92', 'opacity=".9"')
      }
    }
    // Neighbours may overlap by 6 or stand up to 10 apart. Above a width of 100 the narrowest
    // house is wider than 6, so `x` surely moves on.
    x += w + random.between(-6, 10)
  }
}
