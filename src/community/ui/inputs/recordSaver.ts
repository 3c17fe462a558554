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

  return async (entry) => {
    const isInDoubt = !entry.id && unconfirmed.size > 0
    const stored = isInDoubt ? (await list()).find((known) => unconfirmed.has(textOf(known))) : undefined
    try {
      return await save(stored ? { ...entry, id: stored.id } : entry)
    } catch (reason) {
      if (isUnanswered(reason)) unconfirmed.add(textOf(entry))
      throw reason
    }
  }
}
