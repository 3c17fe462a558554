const DEVICE_ROOT = 'file:///storage/rider/'
const FOLDER = /^_(?=(doc|downloads|www)(\/|$))/

/** "file://…" for a virtual path; any other path stays. */
export function absolutePath(path: string): string {
  return path.replace(FOLDER, DEVICE_ROOT)
}

/** "_doc/…" for an absolute path, with or without "file://"; any other path stays. */
export function relativePath(path: string): string {
  const absolute = path.startsWith('/') ? `file://${path}` : path
  return absolute.startsWith(DEVICE_ROOT) ? `_${absolute.slice(DEVICE_ROOT.length)}` : path
}

/** Normalizes a path into the key under which the file is stored. */
export function storedPath(path: string): string {
  return relativePath(path).replace(/\/+$/, '')
}

export function nameOf(path: string): string {
  const kind = /^data:\w+\/(\w+)/.exec(path)
  if (kind) return `file.${kind[1]}`
  return path.split('/').pop() || 'file'
}

/** The URL of a path that the browser can load directly; undefined for a file in the file store. */
export function loadableAddress(path: string): string | undefined {
  const stored = relativePath(path)
  if (/^_(doc|downloads)(\/|$)/.test(stored)) return undefined
  if (!/^(_www|\/static)\//.test(stored)) return path

  // Static files are relative to the app's root document, even when this one is nested deeper.
  const root = location.href.replace(/[?#].*/, '').replace(/(hybrid\/html\/.*|[^/]*)$/, '')
  return root + stored.replace(/^(_www)?\//, '')
}
