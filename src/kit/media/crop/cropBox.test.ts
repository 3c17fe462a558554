/*
 * Runs keepOnPicture on a picture of 300 by 200, with a move, which keeps the box's size, and with
 * resizes, free or bound to a ratio.
 */
import { expect, it } from 'vitest'
import { type Box, keepOnPicture } from './cropBox'

const PICTURE = { width: 300, height: 200 }
const box = (x: number, y: number, width: number, height: number): Box => ({ x, y, width, height })

// In the tall case, 150 pixels of height remain below y = 50, so the ratio of 0.5 narrows the
// width from 150 to 75.
it.each<[string, Box, Box, Box, number?]>([
  ['a move beyond the edges', box(-50, 150, 100, 100), box(10, 10, 100, 100), box(0, 100, 100, 100)],
  ['an edge drawn outwards', box(10, 10, 400, 100), box(10, 10, 100, 100), box(10, 10, 290, 100)],
  ['a corner pushed in too far', box(10, 10, 20, 100), box(10, 10, 100, 100), box(10, 10, 100, 100)],
  ['the first box on a very flat picture', box(0, 0, 30, 30), box(0, 0, 0, 0), box(0, 0, 30, 30), 1],
  ['the lower right corner', box(100, 100, 150, 150), box(100, 100, 50, 50), box(100, 100, 100, 100), 1],
  ['the upper left corner', box(-100, -100, 250, 250), box(100, 100, 50, 50), box(0, 0, 150, 150), 1],
  ['a corner of a tall box', box(100, 50, 150, 300), box(100, 50, 50, 100), box(100, 50, 75, 150), 0.5],
])('keeps the box on the picture: %s', (_, wanted, before, kept, ratio) => {
  expect(keepOnPicture(wanted, before, PICTURE, ratio)).toEqual(kept)
})
