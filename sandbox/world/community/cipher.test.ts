/*
 * Checks that the web app's cipher and the sandbox's can read each other's output, and that both
 * turn down text they cannot authenticate.
 */
import { expect, it } from 'vitest'
import { decrypt, encrypt } from '@/community/core/cipherUtils'
import { decipher, encipher } from './cipher'

const order = '{"title":"骑行手套","money":"129.00"}'

it('shares a secret with the web app, both ways, that fits into an address', () => {
  const enciphered = encrypt(order)
  expect(encodeURIComponent(enciphered)).toBe(enciphered)
  expect(encrypt(order)).not.toBe(enciphered)
  expect(decipher(enciphered)).toBe(order)
  expect(decrypt(encipher('13800000001'))).toBe('13800000001')
})

// The last case alters just the final hex digit, which belongs to the tag, so authentication fails
// although the enciphered bytes are intact.
it.each(['', '13800000001', encrypt(order).replace(/.$/, (digit) => (digit === '0' ? '1' : '0'))])(
  'trusts no text that somebody else made: %s',
  (text) => {
    expect(decrypt(text)).toBe('')
    expect(decipher(text)).toBeUndefined()
  },
)
