/*
 * Keeps the editor drafts of all members in one list. `save` puts its draft in front, which is
 * what keeps the list sorted.
 */
import type { DataRecord } from '@/kit/data'
import { part, type World } from '../world'

export interface SavedDraft {
  id: number
  uid: string
  /** As the editor sent them. */
  fields: DataRecord
  time: number
}

class Drafts {
  private all: SavedDraft[] = []
  private lastId = 0

  constructor(private readonly world: World) {}

  /** The newest first. */
  of(uid: string): SavedDraft[] {
    return this.all.filter((draft) => draft.uid === uid)
  }

  /** Replaces the member's draft that `draft_id` names, or adds one. */
  save(uid: string, fields: DataRecord): SavedDraft {
    // Searching the member's own drafts alone means that a missing id, or one of somebody else's
    // draft, leads to a new draft instead of overwriting one.
    const known = this.of(uid).find(({ id }) => id === Number(fields.draft_id))
    const draft = { id: known?.id ?? ++this.lastId, uid, fields, time: this.world.now }
    this.all = [draft, ...this.all.filter((other) => other !== known)]
    return draft
  }

  remove(uid: string, id: unknown): void {
    this.all = this.all.filter((draft) => draft.uid !== uid || draft.id !== Number(id))
  }
}

export const drafts = part((world) => new Drafts(world))
