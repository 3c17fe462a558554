import type { LoadOptions } from '@/kit/state'

const MAX_AGE_MS = 600_000

/** Keeps the results of `load` in memory for ten minutes, so that a shop shows at once when it is opened again. */
export function cached<Data>(load: (key: string) => Promise<Data>) {
  const entries = new Map<string, { data: Data; time: number }>()

  return async (key: string, { fresh }: LoadOptions): Promise<Data> => {
    const entry = entries.get(key)
    if (entry && !fresh && Date.now() - entry.time <= MAX_AGE_MS) return entry.data
    const data = await load(key)
    entries.set(key, { data, time: Date.now() })
    return data
  }
}
