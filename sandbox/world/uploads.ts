/*
 * Keeps uploaded files in memory and names each by its place in the list, from which both its path
 * and its numeric id follow.
 */
import { part } from './world'

const FIRST_ID = 1001

const pathAt = (place: number, { name }: File) => `/sandbox/uploads/${place}/${encodeURIComponent(name)}`
/**
 * Part 3 of /sandbox/uploads/0/a.png is the 0; the file name plays no role in finding it.
 */
const placeOf = (path: string) => Number(path.split('/')[3])

/** Files that riders sent; each gets an address of its own. */
class Uploads {
  private readonly held: File[] = []

  keep(file: File): string {
    return pathAt(this.held.push(file) - 1, file)
  }

  idOf(path: string): number {
    return FIRST_ID + placeOf(path)
  }

  pathOf(id: number): string | undefined {
    const file = this.held[id - FIRST_ID]
    return file && pathAt(id - FIRST_ID, file)
  }

  find(path: string): File | undefined {
    return this.held[placeOf(path)]
  }
}

export const uploads = part(() => new Uploads())
