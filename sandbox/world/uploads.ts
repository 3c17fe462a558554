import { part } from './world'

/** Files that riders sent; each gets an address of its own. */
class Uploads {
  private readonly held: File[] = []

  keep(file: File): string {
    return `/sandbox/uploads/${this.held.push(file) - 1}/${encodeURIComponent(file.name)}`
  }

  find(path: string): File | undefined {
    return this.held[Number(path.split('/')[3])]
  }
}

export const uploads = part(() => new Uploads())
