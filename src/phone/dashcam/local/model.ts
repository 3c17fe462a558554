import { type DvrLocalEntry, identityOf } from '../media/localIndex'
import { resolveLocalDisplayPath } from '../media/paths'

/** A stored `id` is the file's name on its camera, which two cameras may share; a row needs one of its own. */
export function localRowsOf(bucket: DvrLocalEntry[]): DvrLocalEntry[] {
  return bucket.map((entry) => ({ ...entry, id: identityOf(entry) }))
}

/** A photo without a cover shows itself. "" for none. */
export function localCoverOf({ displayPath, thumbLocal, isPhoto, localPath, url }: DvrLocalEntry): string {
  return (
    resolveLocalDisplayPath(displayPath || thumbLocal) ||
    (isPhoto ? resolveLocalDisplayPath(localPath || url) : '')
  )
}
