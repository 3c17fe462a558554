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

/** One spelling a file, for looking it up. */
export function storedPath(path: string): string {
  return relativePath(path).replace(/\/+$/, '')
}

export function nameOf(path: string): string {
  const kind = /^data:\w+\/(\w+)/.exec(path)
  if (kind) return `file.${kind[1]}`
  return path.split('/').pop() || 'file'
}

/** The address of a path that the browser can load itself; undefined for a file of the store. */
export function loadableAddress(path: string): string | undefined {
  const stored = relativePath(path)
  if (/^_(doc|downloads)(\/|$)/.test(stored)) return undefined
  if (!/^(_www|\/static)\//.test(stored)) return path

  // Static files lie beside the app's first document, wherever this document lies.
  const root = location.href.replace(/[?#].*/, '').replace(/(hybrid\/html\/.*|[^/]*)$/, '')
  return root + stored.replace(/^(_www)?\//, '')
}
