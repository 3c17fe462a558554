import { expect, it, vi } from 'vitest'
import { request } from '@/phone/core/http'
import { RACE_CENTER_DEFAULT_YEAR } from './events'
import { useRaceList } from './useRaceList'

vi.mock('@/phone/core/http', () => ({ request: vi.fn() }))

const EVENTS = [
  { id: 'cup', status: 'ongoing', hero: 'cup.png', currentRoundId: 'cup-4' },
  { id: 'world', status: 'upcoming', hero: 'world.png', currentRoundId: 'world-1' },
]

it.each([
  ['no banner', [], { eventId: 'cup', roundId: 'cup-4', image: 'cup.png' }],
  ['a banner', [{ eventId: 'world' }], { eventId: 'world', roundId: 'world-1', image: 'world.png' }],
  ["a round's banner", [{ eventId: 'world', roundId: 'world-2' }], { roundId: 'world-2' }],
  ["a past event's banner", [{ eventId: 'past' }], { eventId: 'past', roundId: undefined, image: 'cup.png' }],
])("with %s, the hero never leads to another event's round", async (_, banners, hero) => {
  vi.mocked(request).mockImplementation(async ({ url }) => ({
    code: 200,
    message: '',
    data: url.includes('banner') ? banners.map((banner) => ({ ...banner, enabled: 1 })) : EVENTS,
  }))
  const list = useRaceList()
  await list.reload()
  expect(list.hero).toMatchObject(hero)
})

it.each([
  ['the newest one with events', [{ id: 'cup', season: '2014' }], '2014'],
  ['no other one, which would seem to be empty', [], RACE_CENTER_DEFAULT_YEAR],
])('a season that has not begun gives way to %s', async (_, list, year) => {
  vi.mocked(request).mockResolvedValue({ code: 200, message: '', data: { years: ['2014', '2013'], list } })
  const races = useRaceList()
  await races.reload()
  expect(races.year).toBe(year)
})
