/*
 * Checks the two pure helpers of the help model on small examples.
 */
import { expect, it } from 'vitest'
import { fileUrlOf, readDocument, uncached } from './model'

// The time has to stand before a `#`, since what follows it is never sent to the server.
it.each([
  ['/guide', '/guide?t=5'],
  ['/guide?id=7', '/guide?id=7&t=5'],
  ['/guide#brakes', '/guide?t=5#brakes'],
])('adds the time to %s without spoiling it', (address, expected) => {
  expect(uncached(address, 5)).toBe(expected)
})

// The last row holds a usable path, but its kind is 2, a video, so the kind decides.
it.each([
  [4, '{"filePath":"/a.pdf"}', '/a.pdf'],
  [4, '<p>no JSON</p>', ''],
  [2, '{"filePath":"/a.pdf"}', ''],
])('finds the file of a document of kind %s in %s', (pressType, htmlContent, url) => {
  expect(fileUrlOf(readDocument({ pressType, htmlContent }))).toBe(url)
})
