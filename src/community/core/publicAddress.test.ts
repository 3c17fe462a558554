/*
 * Checks which parts of an address `withoutSecrets` blanks out and which it leaves alone, with one
 * case for each of its two patterns and one that neither touches.
 */
import { expect, it } from 'vitest'
import { withoutSecrets } from './publicAddress'

it.each([
  [
    'https://a.example/#/packageB/wallet/enter_code?code=9f3a&delta=2',
    'https://a.example/#/packageB/wallet/enter_code?delta=2',
  ],
  ['/user/login-reg/input-code?phone=13900000009&verify=482913', '/user/login-reg/input-code?phone=&verify='],
  ['/pages/index/index?code=R100200', '/pages/index/index?code=R100200'],
])('passes on %s as %s', (address, passedOn) => {
  expect(withoutSecrets(address)).toBe(passedOn)
})
