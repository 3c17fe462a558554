/*
 * Ranks search words by how often they were searched for. The counts are kept for each world,
 * start from the sample words in their listed order, and grow with every search that isn't blank.
 */
import { part, type World } from '../world'

const firstWords = [
  '云顶山 日出、低座垫、摩旅清单、链条保养、雨天过弯、露营、骑行服、追风 500、头盔、新手',
  '胎压、边箱、机油、对讲、护具、手套、刹车、夜骑、海边、改装',
  '首保、油耗、压弯、手机支架、雨衣、轮胎、跑山、通勤、风挡、蓝牙',
  '电瓶、带人、冬天、洗车、二手车、草原、排气、保险、停车、拍照',
].flatMap((line) => line.split('、'))

const HOT_WORDS = 10

/** How often each word was searched for. */
const counts = part(() => new Map(firstWords.map((word, place) => [word, 2 * (firstWords.length - place)])))

/**
 * Sample counts lie 2 apart, so a word needs three searches to pass the one above it: 78 becomes
 * 81 against 80.
 */
export function countSearch(world: World, keyword: string): void {
  const word = keyword.trim()
  if (word) counts(world).set(word, (counts(world).get(word) ?? 0) + 1)
}

/** The most searched word first. */
export const searches = (world: World) =>
  [...counts(world)]
    .map(([keyword, count], place) => ({ id: place + 1, keyword, count }))
    .sort((one, other) => other.count - one.count)

export const hotSearches = (world: World): string[] =>
  searches(world)
    .slice(0, HOT_WORDS)
    .map(({ keyword }) => keyword)
