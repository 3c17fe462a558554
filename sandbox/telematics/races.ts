import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse } from '../frame'
import { type Race, racesOf, seasons } from '../world/races'
import { timeText } from '../world/time'

const picture = (origin: string, name: string) => `${origin}/sandbox/races/${name}.svg`

const currentRound = ({ rounds }: Race) =>
  rounds.find(({ status }) => status !== 'Completed') ?? rounds.at(-1)!

function eventRecord(race: Race, origin: string) {
  const { rounds, paint, ...event } = race
  const finished = rounds.filter(({ status }) => status === 'Completed').length
  const { roundId, status } = currentRound(race)
  return {
    ...event,
    coverImage: picture(origin, `action-${paint}`),
    periodStart: timeText(rounds[0]!.start.valueOf()),
    periodEnd: timeText(rounds.at(-1)!.end.valueOf()),
    status: finished && status === 'Upcoming' ? 'Ongoing' : status,
    currentRoundId: roundId,
    metrics: [`共${rounds.length}站`, finished ? `已完成${finished}站` : ''],
    eventDesc: `${race.title}是量产车型同场竞技的舞台。每站周五练习、周六排位、周日正赛，车手与厂家分别计分，全年积分最高者获得总冠军。`,
  }
}

function roundRecords({ rounds, paint }: Race, origin: string) {
  return rounds.map(({ start, end, kilometres, driverScores, teamScores, ...round }, index) => ({
    ...round,
    roundName: `第${index + 1}站 ${round.city}`,
    siteName: round.city,
    startTime: timeText(start.valueOf()),
    endTime: timeText(end.valueOf()),
    trackLength: `${kilometres} km`,
    venueDesc: `${round.venue}全长 ${kilometres} 公里，长直道之后的重刹区是最好的超车点。`,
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
  'POST /openApi/race/v1/banner': open(({ world, origin }) => {
    const race = racesOf(world, seasons(world)[0]!)[0]!
    const { roundId, city, venue } = currentRound(race)
    const banner = { bannerTitle: `岚峰杯 · ${city}站`, bannerSubTitle: `决战${venue}` }
    return [
      {
        bannerId: 'b1',
        enabled: 1,
        eventId: race.eventId,
        roundId,
        ...banner,
        bannerImageUrl: picture(origin, 'action-red'),
      },
    ]
  }),
  'POST /openApi/race/v1/events': open(({ data, world, origin }) => {
    const years = seasons(world)
    const season = years.find((year) => year === asText(data.season)) ?? years[0]!
    return { years, list: racesOf(world, season).map((race) => eventRecord(race, origin)) }
  }),
  'POST /openApi/race/v1/detail': open(({ data, world, origin }) => {
    const all = seasons(world).flatMap((season) => racesOf(world, season))
    const race = all.find(({ eventId }) => eventId === data.eventId) ?? refuse(500, '赛事不存在')
    const rounds = roundRecords(race, origin)
    const { roundId } = currentRound(race)
    return {
      ...eventRecord(race, origin),
      rounds,
      currentRound: rounds.find((round) => round.roundId === roundId),
    }
  }),
})

export const examples: Examples = {
  'pages/raceCenter/detail': { query: ({ world }) => ({ eventId: `cup-${seasons(world)[0]}` }) },
}
