/*
 * Builds page state from slots, each a ref paired with a function that replaces its value whole,
 * and from a map of records by page name. Pages write through the returned functions and read the
 * refs. forgetPages empties the map alone; the slots keep what they hold.
 */
import { type CSSProperties, shallowReactive } from 'vue'
import type { DataRecord } from '@/kit/data'
import { slot } from './slot'

/** What pages keep for the next time they open, and what surrounds all of them. */
export function pageState() {
  const cache = shallowReactive(new Map<string, DataRecord>())
  const [platform, setPlatform] = slot(() => '')
  const [viewNum, setViewNum] = slot(() => 0)
  const [filterGrayscale] = slot<CSSProperties>(() => ({}))
  const [backPath, updateBackPath] = slot<{ query?: string }>(() => ({}))
  const [recommendDataList, setRecommendDataList] = slot<DataRecord[]>(() => [])
  const [indexTopVideoInfo, setIndexTopVideoInfo] = slot<DataRecord>(() => ({}))
  const [videoUniqueStr, setVideoUniqueStr] = slot(() => '')
  const [rank, setRank] = slot(() => ({ currentTabIndex: { title_id: 1 } }))

  return {
    platform,
    viewNum,
    filterGrayscale,
    backPath,
    recommendDataList,
    indexTopVideoInfo,
    videoUniqueStr,
    rank,

    setPlatform,
    setViewNum,
    updateBackPath,
    setRecommendDataList,
    setIndexTopVideoInfo,
    setVideoUniqueStr,
    setRankTabIndex: (currentTabIndex: { title_id: number }) => setRank({ currentTabIndex }),

    /** What a page has stored under its name, if anything. */
    getPageCache: (name: string): DataRecord | undefined => cache.get(name),
    // Earlier keys stay: { a: 1 } stored with key b and value 2 becomes { a: 1, b: 2 }. The map is
    // shallow, so readers notice the new record but not a write inside it.
    setPageCache: ({ name, key, value }: { name: string; key: string; value: unknown }) =>
      void cache.set(name, { ...cache.get(name), [key]: value }),
    forgetPages: () => cache.clear(),
  }
}
