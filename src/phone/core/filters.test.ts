/*
 * Checks the size texts at unit boundaries, and that 5 TB stays in GB.
 */
import { expect, it } from 'vitest'
import { convertBytesToSize } from './filters'

it.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '1.5 KB'],
  [1024 ** 2, '1 MB'],
  [5 * 1024 ** 4, '5120 GB'],
])('writes %d bytes as %s', (bytes, size) => expect(convertBytesToSize(bytes)).toBe(size))
