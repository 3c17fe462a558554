/*
 * Answers the race centre's banner, season list and detail page from the world's races. Each
 * handler picks the words for the caller's locale and passes them to racesOf, so the races arrive
 * with their texts in that language. eventRecord sums up a race and roundRecords lists its rounds;
 * both the banner and the detail page rely on currentRound. Nothing is stored here, and a race
 * needs at least one round.
 */
import { asText } from '@/kit/data'
import { isEnglish } from '../english'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { type Race, racesOf, seasons } from '../world/races'
import { chinese, english } from '../world/raceWords'
import { timeText } from '../world/time'

const wordsFor = ({ headers }: Call) => (isEnglish(headers.locale) ? english : chinese)

const picture = (origin: string, name: string) => `${origin}/sandbox/races/${name}.svg`

/**
 * Takes the first round that isn't completed, which assumes that rounds are in order of time. Once
 * all are completed, the last one stays current.
 */
const currentRound = ({ rounds }: Race) =>
  rounds.find(({ status }) => status !== 'Completed') ?? rounds.at(-1)!

function eventRecord(race: Race, call: Call) {
  const words = wordsFor(call)
  const { rounds, paint, ...event } = race
  // Between two rounds the current one is still Upcoming although the race has begun. With 3 of 8
  // rounds completed the race is therefore Ongoing, with none it stays Upcoming, and with all 8 it
  // is Completed.
  const finished = rounds.filter(({ status }) => status === 'Completed').length
  const { roundId, status } = currentRound(race)
  return {
    ...event,
    coverImage: picture(call.origin, `action-${paint}`),
    periodStart: timeText(rounds[0]!.start.valueOf()),
    periodEnd: timeText(rounds.at(-1)!.end.valueOf()),
    status: finished && status === 'Upcoming' ? 'Ongoing' : status,
    currentRoundId: roundId,
    metrics: [words.rounds(rounds.length), finished ? words.finished(finished) : ''],
    eventDesc: words.event(race.title),
  }
}

/**
 * Scores are added only once a round is no longer Upcoming; before that the fields are absent, not
 * empty. The circuit picture is named after the length in hundredths of a kilometre, cut to a
 * whole number, so 4.5 km gives circuit-450. The poster's number counts from 1, like the round in
 * its name.
 */
function roundRecords({ rounds, paint }: Race, call: Call) {
  const { origin } = call
  const words = wordsFor(call)
  return rounds.map(({ start, end, kilometres, driverScores, teamScores, ...round }, index) => ({
    ...round,
    roundName: words.round(index + 1, round.city),
    siteName: round.city,
    startTime: timeText(start.valueOf()),
    endTime: timeText(end.valueOf()),
    trackLength: `${kilometres} km`,
    venueDesc: words.venue(round.venue, kilometres),
    venueMapUrl: picture(origin, `circuit-${(kilometres * 100) | 0}`),
    posterUrlList: [picture(origin, `poster-${paint}-${index + 1}`)],
    ...(round.status !== 'Upcoming' && {
      teamScores,
      driverScores: driverScores.map(({ face, ...driver }) => ({
        ...driver,
        avatar: face && `${origin}/sandbox/pictures/portrait-${face}.svg`,
      })),
    }),
  }))
}

export default answers({
  'POST /openApi/race/v1/banner': open((call) => {
    const words = wordsFor(call)
    const race = racesOf(call.world, seasons(call.world)[0]!, words)[0]!
    const { roundId, city, venue } = currentRound(race)
    return [
      {
        bannerId: 'b1',
        enabled: 1,
        eventId: race.eventId,
        roundId,
        bannerTitle: words.bannerTitle(city),
        bannerSubTitle: words.bannerSubTitle(venue),
        bannerImageUrl: picture(call.origin, 'action-red'),
      },
    ]
  }),
  'POST /openApi/race/v1/events': open((call) => {
    const { data, world } = call
    const years = seasons(world)
    // A missing or unknown season falls back to the first one in the list.
    const season = years.find((year) => year === asText(data.season)) ?? years[0]!
    return { years, list: racesOf(world, season, wordsFor(call)).map((race) => eventRecord(race, call)) }
  }),
  'POST /openApi/race/v1/detail': open((call) => {
    const { data, world } = call
    // The request carries only the event id, so the races of all seasons are searched.
    const all = seasons(world).flatMap((season) => racesOf(world, season, wordsFor(call)))
    const race = all.find(({ eventId }) => eventId === data.eventId) ?? refuse(500, '赛事不存在')
    const rounds = roundRecords(race, call)
    // The raw round serves only to give the id; the answer uses the finished record with that id,
    // which has the translated names.
    const { roundId } = currentRound(race)
    return {
      ...eventRecord(race, call),
      rounds,
      currentRound: rounds.find((round) => round.roundId === roundId),
    }
  }),
})

export const examples: Examples = {
  'pages/raceCenter/detail': { query: ({ world }) => ({ eventId: `cup-${seasons(world)[0]}` }) },
}
