/*
 * Pins down which inline sizes go: pictures lose theirs whichever quotes hold them, while other
 * tags lose a `width` only inside a double-quoted style, where `max-width` and `border-width`
 * stay.
 */
import { expect, it } from 'vitest'
import { formatRichText } from './formatRichText'

it.each([
  [
    `<IMG src="a.png" WIDTH="900" height='600' style='width:900px;' alt="路">`,
    '<IMG style="max-width:100%;height:auto;display:block;margin:0px auto;" src="a.png" alt="路">',
  ],
  ['<td style="color:red; WIDTH: 600px;">', '<td style="color:red; max-width:100%;">'],
  ['<p style="max-width:300px;border-width:1px;">', '<p style="max-width:300px;border-width:1px;">'],
  [`<td style='width:600px;'>`, `<td style='width:600px;'>`],
])('fits %s', (html, fitted) => {
  expect(formatRichText(html)).toBe(fitted)
})
