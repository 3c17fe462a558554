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
  /** The new entry whose answer was lost, and what is known of it since. */
  let lost: { entry: Entry; isStored?: boolean; id?: string } | undefined

  /**
   * The id of the lost entry, which is sent again as it was: that counts as the same request, and stores it only if the
   * first one didn't arrive. Undefined if it is refused.
   */
  async function findLost(): Promise<string | undefined> {
    if (!lost) return undefined
    const { entry } = lost
    try {
      if (!lost.isStored) await save(entry)
    } catch (reason) {
      if (isUnanswered(reason)) throw reason
      return (lost = undefined)
    }
    lost.isStored = true
    lost.id ??= (await list())
      .filter((known) => textOf(known) === textOf(entry))
      .reduce((newest, { id }) => (Number(id) > Number(newest) ? id : newest), '')
    return lost.id
  }

  return async (entry) => {
    if (entry.id) return save(entry)
    // The form may go on changing the entry itself.
    const sent = { ...entry }
    const isSame = !lost?.isStored && JSON.stringify(sent) === JSON.stringify(lost?.entry)
    const id = isSame ? undefined : await findLost()
    try {
      const saved = await save(id ? { ...sent, id } : sent)
      lost = undefined
      return saved
    } catch (reason) {
      if (isUnanswered(reason)) lost ??= { entry: sent }
      throw reason
    }
  }
}
