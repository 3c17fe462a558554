/*
 * Checks which package addresses are accepted and which downloads succeed. The network and the
 * file access are mocked, and each downloaded file holds the bytes of 'abc'.
 */
import { expect, it, vi } from 'vitest'
import { download } from '@/kit/network'
import { downloadFirmware, trustedPackageUrl } from './api'
import './texts'

// With WITH_STAND_INS on, a plain http address would pass the protocol check too.
vi.mock('@/kit/standIns', () => ({ WITH_STAND_INS: false }))
vi.mock('@/phone/core/settings', () => ({
  settings: { firmwareHosts: 'rider.example.com, files.example.com' },
}))
vi.mock('@/kit/network')
vi.mock('@/kit/files', () => ({
  files: { remove: async () => {} },
  toFile: async () => ({ arrayBuffer: async () => new TextEncoder().encode('abc').buffer }),
}))

// The whole host has to match: in the fourth address the part before @ is a user name, and the
// host is evil.test.
it.each([
  ['https://files.example.com/ic.bin', true],
  ['http://files.example.com/ic.bin', false],
  ['https://files.example.com.evil.test/ic.bin', false],
  ['https://files.example.com@evil.test/ic.bin', false],
  ['javascript:alert(1)', false],
  ['', false],
])('takes firmware from "%s": %s', (address, isTrusted) => {
  expect(trustedPackageUrl(address) !== undefined).toBe(isTrusted)
})

// The long digest is that of 'abc' in capitals, which downloadFirmware lowercases before
// comparing; without the parameter nothing is compared.
it.each([
  [200, '?sha256=BA7816BF8F01CFEA414140DE5DAE2223B00361A396177A9CB410FF61F20015AD', 'fulfilled'],
  [200, '', 'fulfilled'],
  [200, '?sha256=00', 'rejected'],
  [404, '', 'rejected'],
])('a download with status %s and the query "%s" is %s', async (status, query, outcome) => {
  vi.mocked(download).mockReturnValue(
    Object.assign(Promise.resolve({ status, path: 'ic.bin' }), { abort() {} }),
  )
  const url = new URL(`https://files.example.com/ic.bin${query}`)
  const [result] = await Promise.allSettled([downloadFirmware(url, () => {}, new AbortController().signal)])
  expect(result.status).toBe(outcome)
})
