/*
 * Checks that a certificate's link starts at the page's own origin if that is served at the root
 * and at the deployed address otherwise, and that `codeIn` reads the code back.
 */
import { expect, it } from 'vitest'
import { certificateLink, codeIn } from './model'

const DEPLOYED = 'https://club.example.com/app/#/'

it.each([
  ['https://m.example.com/#/pages/index/index', 'https://m.example.com/#/'],
  ['https://m.example.com/hybrid/html/cmty/index.html#/', DEPLOYED],
  ['file:///index.html#/', DEPLOYED],
])('a certificate shown at %s leads to %s', (page, site) => {
  const link = certificateLink('0042', page, DEPLOYED)
  expect(link).toBe(`${site}packageC/activity/verification_sure?code=0042`)
  expect(codeIn(link)).toBe('0042')
})

it('finds no code in a link to something else', () => {
  expect(codeIn('https://m.example.com/#/pages/index/index?code=R100200')).toBeUndefined()
})
