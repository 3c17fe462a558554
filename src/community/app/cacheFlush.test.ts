/*
 * Plays several visits in a row by calling `setCacheTime` with changing answers; each call
 * compares its list with the one that the call before it stored.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { webStorage } from '@/kit/storage'
import { http, requestCache } from '@/community/core/http'
import { setCacheTime } from './cacheFlush'

/**
 * `times(1, 2)` gives two rows, the grade with 1 and the mall with 2.
 */
const times = (...changes: number[]) =>
  ['cacheFlush_sign_grade', 'cacheFlush_mall', 'cacheFlush_forum_adv12', 'cacheFlush_forum_adv13']
    .slice(0, changes.length)
    .map((name, place) => ({ name, update_time: changes[place] }))

let data: object[]

beforeEach(() => {
  webStorage.clear()
  vi.spyOn(http, 'post').mockImplementation(async () => ({
    statusCode: 200,
    header: {},
    config: { url: '' },
    data: { code: 200, msg: 'ok', data },
  }))
})

it('drops what has changed since the last visit, place by place', async () => {
  const drop = vi.spyOn(requestCache, 'removeRequestCache')
  requestCache.put('grade', 3)
  data = times(1, 1, 1, 1)
  await setCacheTime()
  expect(requestCache.get('grade')).toBe(3)

  data = times(1, 2, 2, 2)
  await setCacheTime()
  // The row for adv13 has changed too, but advert numbers end at 12.
  expect(drop.mock.calls).toEqual([['/ebapi/public_api/index'], ['/agapi/adv/adv12']])
  expect(requestCache.get('grade')).toBe(3)

  // One row against four stored ones: nothing is compared, but the list is stored, so the 10 below
  // meets this 9.
  data = times(9)
  await setCacheTime()
  expect(requestCache.get('grade')).toBe(3)
  data = times(10)
  await setCacheTime()
  expect(requestCache.get('grade')).toBe('')
})
