import { expect, it } from 'vitest'
import { withoutSecrets } from './publicAddress'

it.each([
  [
    'https://a.example/#/packageB/wallet/enter_code?code=9f3a&delta=2',
    'https://a.example/#/packageB/wallet/enter_code?delta=2',
  ],
  ['/pages/index/index?code=R100200', '/pages/index/index?code=R100200'],
])('passes on %s as %s', (address, passedOn) => {
  expect(withoutSecrets(address)).toBe(passedOn)
})
