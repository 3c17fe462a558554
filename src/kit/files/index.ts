// Contract first: the bodies follow.
const pending = (): never => {
  throw new Error('not there yet')
}

export interface FileInfo {
  path: string
  size: number
  /** Milliseconds since 1970. */
  modified: number
  isFolder: boolean
}

/** Files behind `_doc/`, `_downloads/` and `_www/` paths; temporary ones live as long as the document. */
export const files = {
  info: async (_path: string): Promise<FileInfo | undefined> => pending(),
  list: async (_folder: string): Promise<FileInfo[]> => pending(),
  makeFolder: async (_path: string): Promise<void> => pending(),
  move: async (_from: string, _to: string): Promise<string> => pending(),
  remove: async (_path: string): Promise<void> => pending(),
  /** Keeps a temporary file; answers its lasting path. */
  keep: async (_temporaryPath: string, _to?: string): Promise<string> => pending(),
  write: async (_path: string, _bytes: Blob | string): Promise<string> => pending(),
  read: async (_path: string): Promise<Blob> => pending(),
  /** "file://…" for a virtual path, and back. */
  absolutePath: (_path: string): string => pending(),
  relativePath: (_path: string): string => pending(),
}

/** An address that picture and video views can show for any path, data URL or web address. */
export async function viewableAddress(_path: string): Promise<string> {
  return pending()
}
export async function toDataUrl(_path: string): Promise<string> {
  return pending()
}
export async function toFile(_path: string, _name?: string): Promise<File> {
  return pending()
}
/** Keeps bytes as a temporary file and answers its path. */
export async function toTemporaryPath(_bytes: Blob | string, _name?: string): Promise<string> {
  return pending()
}
export async function pictureInfo(_path: string): Promise<{ path: string; width: number; height: number }> {
  return pending()
}
