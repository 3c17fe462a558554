/*
 * Feeds envelopes to the trip requests through a mocked `requestQuietly` and checks what they make
 * of `data: null`. With code 200 it gives an empty value, or the known one if there is one; with
 * another code the promise rejects.
 */
import { expect, it, vi } from 'vitest'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getSubRoute, queryDayRouteStat, queryRouteStat } from './api'
import { monthRange } from './calendar'
import { readRouteStat } from './model'

vi.mock('@/phone/core/requestQuietly')

const JULY = monthRange('2026-07')
const PAGE = { pageNum: 1, pageSize: 15 }

it.each([
  ['days', () => queryDayRouteStat('VIN', JULY), []],
  ['trips', () => getSubRoute('POST', 'VIN', JULY, PAGE), { rows: [], hasNextPage: false }],
  ['statistics', () => queryRouteStat('VIN'), { subRouteNum: 0, subRouteMileage: 0 }],
])('reads no %s from an answer without data, and fails only without a success', async (_, read, nothing) => {
  vi.mocked(requestQuietly).mockResolvedValueOnce({ code: 200, message: '', data: null })
  expect(await read()).toMatchObject(nothing)
  // The mock resolves with this code as if the client had let it pass, so the rejection comes from
  // `successful`.
  vi.mocked(requestQuietly).mockResolvedValueOnce({ code: 3001, message: '', data: null })
  await expect(read()).rejects.toThrow()
})

it('keeps the known statistics if an answer holds none', async () => {
  vi.mocked(requestQuietly).mockResolvedValue({ code: 200, message: '', data: null })
  const known = readRouteStat({ subRouteNum: 12 })
  // The very same object must return, not an equal copy.
  expect(await queryRouteStat('VIN', { known })).toBe(known)
})
