/*
 * Runs `useRaceList` against a mocked `request`, to check what the hero links to and which season
 * is shown. Each case sets the replies first, then awaits `reload` before it reads the state.
 */
import { expect, it, vi } from 'vitest'
import { asRecord } from '@/kit/data'
import { request } from '@/phone/core/http'
import { useRaceList } from './useRaceList'

// Vitest hoists this above the imports, so `useRaceList` gets the mock too.
vi.mock('@/phone/core/http', () => ({ request: vi.fn() }))

/**
 * Without a season, both count for the current year, which is the one picked at first. "cup" is
 * featured, being under way.
 */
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
  // The past event isn't listed, so its hero borrows the cup's picture but not its round.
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
  ['at once', ['2014']],
  ['when they are asked for', []],
])('a season that isn’t published gives way to the newest one, whose events come %s', async (_, others) => {
  // With `others` empty, the first reply names the seasons but has no events, which makes
  // `loadSeason` ask again for 2014.
  vi.mocked(request).mockImplementation(async ({ data }) => {
    const seasons = asRecord(data).season === '2014' ? ['2014'] : others
    const list = seasons.map((season) => ({ id: 'cup', season }))
    return { code: 200, message: '', data: { years: ['2014', '2013'], list } }
  })
  const races = useRaceList()
  await races.reload()
  expect([races.year, races.events.length]).toEqual(['2014', 1])
})
