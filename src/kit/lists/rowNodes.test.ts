/*
 * Hands rowNodes one fragment of keyed nodes and counts what remains: the second '7' is dropped,
 * while empty keys fall back to positions.
 */
import { expect, it } from 'vitest'
import { Fragment, h } from 'vue'
import { rowNodes } from './rowNodes'

it.each([
  ['a row that comes twice only once', ['7', '8', '7'], 2],
  ['all rows without an id', ['', '', ''], 3],
])('shows %s', (_, keys, count) => {
  const loop = h(
    Fragment,
    keys.map((key) => h('b', { key })),
  )
  expect(rowNodes([loop])).toHaveLength(count)
})
