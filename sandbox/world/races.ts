/*
 * Works out a season's races, results and standings on request from the world's clock and its
 * random numbers, storing nothing here. Each series dates its rounds one after another; a finished
 * round gets a shuffled order of drivers, whose points go into running totals. Every round then
 * carries the tables as they stood after it, so rounds must be handled in calendar order.
 */
import dayjs from 'dayjs'
import type { RaceWords } from './raceWords'
import type { World } from './world'

const CIRCUITS = {
  home: [
    ['中国', '杭州', '澜江国际赛车场', 4.31],
    ['中国', '珠海', '海湾国际赛道', 4.05],
    ['中国', '成都', '锦官赛车公园', 3.26],
    ['中国', '宁波', '东钱山赛道', 3.98],
    ['中国', '西安', '终南赛车场', 3.42],
    ['中国', '三亚', '椰林海岸赛道', 3.71],
  ],
  abroad: [
    ['澳大利亚', '墨尔本', '南角海岸赛道', 4.45],
    ['葡萄牙', '法鲁', '金崖赛道', 4.59],
    ['荷兰', '格罗宁根', '风车赛道', 4.54],
    ['意大利', '里米尼', '亚得里亚赛道', 4.23],
    ['捷克', '比尔森', '波希米亚赛道', 4.21],
    ['英国', '德比', '橡树园赛道', 4.02],
    ['法国', '讷韦尔', '卢瓦尔赛道', 4.41],
    ['西班牙', '加的斯', '安达卢西亚赛道', 4.42],
  ],
} as const

const DRIVERS = [
  ['林川', '23', '岚峰', '中国', 'tiger-face'],
  ['马可·贝里', '7', '赤隼', '意大利', 'wolf'],
  ['周野', '61', '岚峰', '中国', 'panda'],
  ['高桥凉', '14', '北辰', '日本', 'fox'],
  ['卢卡斯·韦伯', '44', '赤隼', '德国', 'bear'],
  ['陈星河', '88', '北辰', '中国', ''],
] as const

/**
 * By finishing place. It needs an entry for each driver, since the totals are added up without a
 * check for a missing one.
 */
const POINTS = [25, 20, 16, 13, 11, 10]

const SERIES = [
  {
    key: 'cup',
    title: '岚峰杯全国巡回赛',
    subTitle: '岚峰参赛',
    eventType: '国内赛事',
    circuits: CIRCUITS.home,
    paint: 'red',
  },
  {
    key: 'world',
    title: '世界超级摩托车锦标赛',
    subTitle: '岚峰参赛',
    eventType: '国际赛事',
    circuits: CIRCUITS.abroad,
    paint: 'blue',
  },
  {
    key: 'endurance',
    title: '洲际摩托车耐力赛',
    subTitle: '八小时耐力赛',
    eventType: '国际赛事',
    circuits: CIRCUITS.abroad.slice(2, 6),
    paint: 'white',
  },
  {
    key: 'rookies',
    title: '青年车手挑战赛',
    subTitle: '统一规格赛',
    eventType: '国内赛事',
    circuits: CIRCUITS.home.slice(1, 5),
    paint: 'grey',
  },
]

/**
 * The newest comes first, and `racesOf` relies on that to recognise the current season.
 */
export const seasons = ({ now }: World): string[] => [0, 1, 2].map((back) => `${dayjs(now).year() - back}`)

/** A season's events. Whenever one looks, this season's cup is in its fourth round. */
export function racesOf(world: World, season: string, words: RaceWords) {
  return SERIES.map(({ key, circuits, title, subTitle, ...series }, place) => {
    const eventId = `${key}-${season}`
    const isLive = !place && season === seasons(world)[0]
    // The fourth live round starts 3 × 2 weeks, or 42 days, after the first, so with a first round
    // 43 days ago it began yesterday. It runs until the end of tomorrow and is therefore
    // 'Ongoing'. Other series start from 6 March, each five weeks after the one before.
    const first = isLive
      ? dayjs(world.now).subtract(43, 'day')
      : dayjs(`${season}-03-06`).add(place * 5, 'week')
    const random = world.random(eventId)
    // The driver tuples themselves are the keys, so `finish` has to hold the same objects, not
    // copies. Shuffling keeps them.
    const totals = new Map(DRIVERS.map((driver) => [driver, 0]))

    const rounds = circuits.map(([country, city, venue, kilometres], index) => {
      const start = first.add(index * (isLive ? 2 : 3), 'week').startOf('day')
      const end = start.add(2, 'day').endOf('day')
      const status = end.isBefore(world.now)
        ? 'Completed'
        : start.isBefore(world.now)
          ? 'Ongoing'
          : 'Upcoming'
      // A round that is not over adds no points, so its table repeats the last completed
      // standings.
      const finish = status === 'Completed' ? random.shuffle(DRIVERS) : []
      finish.forEach((driver, rank) => totals.set(driver, totals.get(driver)! + POINTS[rank]!))
      // Spreading makes a fresh list for each round, so later points don't alter it. Drivers with
      // equal points keep the order of `DRIVERS`.
      const table = [...totals].sort(([, one], [, other]) => other - one)
      return {
        roundId: `${eventId}-${index + 1}`,
        country: words.name(country),
        city: words.name(city),
        venue: words.name(venue),
        kilometres,
        start,
        end,
        status,
        ...standings(table, finish, words),
      }
    })
    return { eventId, season, title: words.name(title), subTitle: words.name(subTitle), ...series, rounds }
  })
}

type Driver = (typeof DRIVERS)[number]

function standings(table: [Driver, number][], finish: Driver[], words: RaceWords) {
  const makers = new Map<string, number>()
  // A maker's score is the sum of all its drivers' totals, not just of its best one.
  for (const [[, , maker], points] of table) makers.set(maker, (makers.get(maker) ?? 0) + points)
  return {
    teamScores: [...makers]
      .sort(([, one], [, other]) => other - one)
      .map(([maker, score]) => ({ manufacturerName: words.name(maker), score })),
    driverScores: table.map(([driver, scheduleScore], index) => {
      const [driverName, driverNo, maker, nationality, face] = driver
      // With an empty `finish` the index is -1, so the score is undefined and the remark empty.
      // The winner of a completed round gets 25 and '+25'.
      const score = POINTS[finish.indexOf(driver)]
      const remark = score ? `+${score}` : ''
      return {
        driverName: words.name(driverName),
        driverNo,
        teamName: words.team(words.name(maker)),
        nationality: words.name(nationality),
        face,
        score,
        remark,
        scheduleScore,
        scheduleRankNo: index + 1,
      }
    }),
  }
}

export type Race = ReturnType<typeof racesOf>[number]
