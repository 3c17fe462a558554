import { isUnanswered } from '@/kit/failure'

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
  /** Ids of entries that were there before. They may have the same text. */
  let older: string[] = []

  return async (entry) => {
    if (entry.id) return save(entry)
    const entries = await list()
    if (!unconfirmed.size) older = entries.map(({ id }) => id)
    const stored = entries.find((known) => !older.includes(known.id) && unconfirmed.has(textOf(known)))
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
