/*
 * Drives the document's listeners with hand-made events, so no picture has to load.
 */
import { expect, it } from 'vitest'
import { tendMissingPictures } from './missingPictures'

it('hides a decorative picture until it can be loaded, and leaves the others their text', () => {
  document.body.innerHTML = '<img alt=""><img alt="二维码">'
  tendMissingPictures()
  const after = (event: string) =>
    [...document.querySelectorAll('img')].map((picture) => {
      // This event doesn't bubble, so the document sees it only by capturing.
      picture.dispatchEvent(new Event(event))
      return picture.style.visibility
    })
  expect(after('error')).toEqual(['hidden', ''])
  expect(after('load')).toEqual(['', ''])
})
