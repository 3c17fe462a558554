import { delay } from '@/kit/delay'
import { isUnanswered } from '@/kit/failure'

const MAX_WAIT_MS = 1000

interface Storage<Content, Entry, Saved> {
  list: () => Promise<(Content & { id: string })[]>
  /** What tells two entries apart for the member. */
  textOf: (content: Content) => string
  /** Stores a new entry, or changes the one that has its id. */
  save: (entry: Entry) => Promise<Saved>
}

/** Saves what a form holds. A new entry may be stored although its answer was lost, and is changed then, not doubled. */
export function recordSaver<Content, Entry extends Content & { id?: string | number }, Saved>({
  list,
  textOf,
  save,
}: Storage<Content, Entry, Saved>): (entry: Entry) => Promise<Saved> {
  const unconfirmed = new Set<string>()
  /** Ids of entries that were there before, and may have the same text. Without them nothing tells which one is new. */
  let older: string[] | undefined

  async function rememberOlder(): Promise<void> {
    older = undefined
    older = (await list()).map(({ id }) => id)
  }

  async function findStored(): Promise<{ id: string } | undefined> {
    const others = older
    if (!others) return undefined
    return (await list()).find((known) => !others.includes(known.id) && unconfirmed.has(textOf(known)))
  }

  return async (entry) => {
    if (entry.id) return save(entry)
    // The others matter only once an answer is lost: a first try doesn't fail with them, or wait for long.
    if (!unconfirmed.size) await Promise.race([rememberOlder().catch(() => {}), delay(MAX_WAIT_MS)])
    const stored = unconfirmed.size ? await findStored() : undefined
    try {
      const saved = await save(stored ? { ...entry, id: stored.id } : entry)
      unconfirmed.clear()
      return saved
    } catch (reason) {
      if (isUnanswered(reason)) unconfirmed.add(textOf(entry))
      throw reason
    }
  }
}
