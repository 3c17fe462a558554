/*
 * Goes through the names of each font family and fails if two with the same code point belong to
 * different pictures.
 */
import { expect, it } from 'vitest'
import { codePoints, families } from './families'

it('draws one picture for each code point of a font', () => {
  for (const pictures of Object.values(families)) {
    const drawn = new Map<number, string>()
    for (const [picture, names] of Object.entries(pictures)) {
      for (const name of names.split(' ')) {
        const code = codePoints[name]
        if (!code) continue
        // The first name of a code compares its picture with itself and passes; later ones must
        // match it.
        expect(drawn.get(code) ?? picture, name).toBe(picture)
        drawn.set(code, picture)
      }
    }
  }
})
