/*
 * Checks how `pageOf` reads paging: "45" and 1 become 45 and true, while null leaves a field
 * undefined, which `toEqual` treats as absent.
 */
import { expect, it } from 'vitest'
import { number } from '@/kit/fields'
import { pageOf } from './reply'

it.each([
  [
    { total: '45', hasNextPage: 1 },
    { total: 45, hasNextPage: true },
  ],
  [{ total: null, hasNextPage: null }, {}],
])('a page with %j goes on as it says, and unknown is not the end', (paging, expected) => {
  const data = { list: [], ...paging }
  expect(pageOf(number)({ code: 200, message: '', data })).toEqual({ rows: [], ...expected })
})
