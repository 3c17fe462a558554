/*
 * Checks that a long code moves from in front of the "#" into the route's query, while other
 * parameters stay in place and a 7-character code leaves the address unchanged.
 */
import { expect, it } from 'vitest'
import { withCodeInRoute } from './address'

const CODE = '647452717191929149767886'

it.each([
  [`?code=${CODE}&state=STATE#/user/login-reg/logging`, `#/user/login-reg/logging?code=${CODE}&state=STATE`],
  [`?code=${CODE}#/pages/card?id=7%26`, `#/pages/card?id=7%26&code=${CODE}`],
  [`?code=${CODE}&from=app`, `?from=app#/pages/index/index?code=${CODE}`],
  ['?code=R100200#/pages/card?id=7', '?code=R100200#/pages/card?id=7'],
])('hands the authorisation code of %s to the page', (returned, opened) => {
  expect(withCodeInRoute(`https://a.example/cmty/${returned}`)).toBe(`https://a.example/cmty/${opened}`)
})
