/*
 * Checks the encryption of request bodies by undoing it. One throwaway 1024-bit key pair serves
 * all the tests: the public half goes to the code under test, and `decipher` opens each block with
 * the private half. The expected values are the readable blocks in order, so they also show where
 * a text was cut.
 */
import { constants, generateKeyPairSync, privateDecrypt } from 'node:crypto'
import { expect, it } from 'vitest'
import { buildRsaParamBody, getEncryptedCode } from './rsa'

const keys = generateKeyPairSync('rsa', { modulusLength: 1024 })
const publicKey = keys.publicKey.export({ type: 'spki', format: 'der' }).toString('base64')

/** What the back-end makes of `rsaParam`. */
function decipher(rsaParam: string): string[] {
  return rsaParam.split(',').map((block) => {
    const bytes = Buffer.from(block.replaceAll('%2B', '+'), 'base64')
    // Without padding removal the raw 128-byte block comes back, so its layout can be checked
    // here.
    const plain = privateDecrypt({ key: keys.privateKey, padding: constants.RSA_NO_PADDING }, bytes)
    // The search starts at 2 because byte 0 is itself a zero.
    const end = plain.indexOf(0, 2)
    expect([...plain.subarray(0, 2)]).toEqual([0, 2])
    // Filler starts at index 2, so 10 means eight bytes of it. A full 111-byte message puts the
    // zero at 128 - 111 - 1 = 16.
    expect(end).toBeGreaterThanOrEqual(10)
    return plain.subarray(end + 1).toString()
  })
}

it.each([
  ['a record as JSON', { vin: '车架', page: 1 }, ['{"vin":"车架","page":1}']],
  ['one full block', 'a'.repeat(37), ['a'.repeat(37)]],
  ['one character more', 'a'.repeat(38), ['a'.repeat(37), 'a']],
  ['three bytes a character', '风'.repeat(37), ['风'.repeat(37)]],
  ['an emoji on the edge', `${'a'.repeat(36)}🏍b`, ['a'.repeat(36), '🏍b']],
  ['an emoji that just fits', `${'a'.repeat(35)}🏍b`, [`${'a'.repeat(35)}🏍`, 'b']],
  ['a number', 7, ['7']],
])('enciphers %s', (_, value, blocks) => {
  // The filler is random: a stray zero in it, or a "+" in the Base64, would show only in some
  // rounds.
  for (let round = 0; round < 20; round++) {
    const rsaParam = getEncryptedCode(value, publicKey)
    expect(rsaParam).not.toContain('+')
    expect(decipher(rsaParam)).toEqual(blocks)
  }
})

it('pads at random, passes on what is enciphered already, and refuses an unusable key', () => {
  expect(getEncryptedCode('a', publicKey)).not.toBe(getEncryptedCode('a', publicKey))
  expect(getEncryptedCode(undefined, publicKey)).toBe('')
  expect(buildRsaParamBody({ __encrypted: true, rsaParam: 'abc', more: 1 })).toEqual({ rsaParam: 'abc' })
  expect(buildRsaParamBody({ __encrypted: true, rsaParam: '' }).rsaParam).not.toBe('')
  for (const unusable of ['', 'no Base64', 'bm8ga2V5']) {
    expect(() => getEncryptedCode('a', unusable)).toThrow('RSA encrypt failed')
  }
})
