import type { Failure } from '@/kit/failure'
import { t } from '@/kit/text'
import { absolutePath, loadableAddress, nameOf, relativePath, storedPath } from './paths'
import { type Entry, findEntries, moveEntries, putEntry } from './store'
import './texts'

export { loadableAddress } from './paths'

export interface FileInfo {
  path: string
  size: number
  /** Milliseconds since 1970. */
  modified: number
  isFolder: boolean
}

const TEMPORARY = '_doc/temporary/'
const temporary = new Map<string, Entry>()

/**
 * Files behind `_doc/` and `_downloads/` paths, and the app's own static ones behind `_www/`; temporary ones live
 * as long as the document. Every path may be given in its "file://…" form, too.
 */
export const files = {
  async info(path: string): Promise<FileInfo | undefined> {
    const own = storedPath(path)
    const entries = await entriesAt(own)
    const entry = entries.find((known) => known.path === own)
    if (entry) return infoOf(entry)
    return entries.length > 0 || /^_[a-z]+$/.test(own) ? infoOf({ path: own, modified: 0 }) : undefined
  },

  async list(folder: string): Promise<FileInfo[]> {
    const own = storedPath(folder)
    const inside = new Map<string, FileInfo>()
    for (const entry of await findEntries(own)) {
      const [name, ...deeper] = entry.path.slice(own.length + 1).split('/')
      const path = `${own}/${name}`
      if (name && !inside.has(path)) inside.set(path, infoOf(deeper.length ? { path, modified: 0 } : entry))
    }
    return [...inside.values()]
  },

  async makeFolder(path: string): Promise<void> {
    const info = await files.info(path)
    if (!info) await putEntry({ path: storedPath(path), modified: Date.now() })
  },

  /** Moves a file or folder, replacing what is at the new path. Returns that path. */
  async move(from: string, to: string): Promise<string> {
    const [source, target] = [storedPath(from), storedPath(to)]
    if (temporary.has(source)) {
      await files.keep(source, target)
      temporary.delete(source)
    } else if (source !== target && (await moveEntries(source, target)) === 0) throw missing()
    return target
  },

  async remove(path: string): Promise<void> {
    if (!temporary.delete(storedPath(path))) await moveEntries(storedPath(path))
  },

  /** Saves a temporary file permanently and returns its new path. */
  async keep(temporaryPath: string, to = uniquePath('_doc/saved/', nameOf(temporaryPath))): Promise<string> {
    return files.write(to, await files.read(temporaryPath))
  },

  /** Writes bytes, a data URL's bytes or a text. Rejects when the phone has no room for them. */
  async write(path: string, bytes: Blob | string): Promise<string> {
    const entry = { path: storedPath(path), bytes: await toBlob(bytes), modified: Date.now() }
    await putEntry(entry).catch(() => Promise.reject(notSaved()))
    return entry.path
  },

  /** Reads the file at any path or URL. */
  async read(path: string): Promise<Blob> {
    const address = loadableAddress(path)
    if (address) {
      const response = await fetch(address)
      if (!response.ok) throw missing()
      return response.blob()
    }
    const own = storedPath(path)
    const entry = (await entriesAt(own)).find((known) => known.path === own)
    if (!entry?.bytes) throw missing()
    return entry.bytes
  },

  absolutePath,
  relativePath,
}

const ownAddresses = new Set<string>()

/**
 * Returns a URL that picture and video views can load, for any path or URL. Call `releaseAddress` when it is no
 * longer shown; in components, `useViewableAddress` does both.
 */
export async function viewableAddress(path: string): Promise<string> {
  const known = loadableAddress(path)
  if (known) return known
  const address = URL.createObjectURL(await files.read(path))
  ownAddresses.add(address)
  return address
}

/** Frees a URL returned by `viewableAddress`; any other URL is ignored. */
export function releaseAddress(address: string): void {
  if (ownAddresses.delete(address)) URL.revokeObjectURL(address)
}

export async function toDataUrl(path: string): Promise<string> {
  const reader = new FileReader()
  reader.readAsDataURL(await files.read(path))
  await new Promise((resolve, reject) => {
    reader.onload = resolve
    reader.onerror = () => reject(missing())
  })
  return String(reader.result)
}

export async function toFile(path: string, name = nameOf(path)): Promise<File> {
  const bytes = await files.read(path)
  return new File([bytes], name, { type: bytes.type })
}

/** Stores bytes, a data URL's bytes or a text as a temporary file and returns its path. */
export async function toTemporaryPath(bytes: Blob | string, name?: string): Promise<string> {
  const path = uniquePath(TEMPORARY, name ?? (bytes instanceof File ? bytes.name : 'file'))
  temporary.set(path, { path, bytes: await toBlob(bytes), modified: Date.now() })
  return path
}

export async function pictureInfo(path: string): Promise<{ path: string; width: number; height: number }> {
  const picture = new Image()
  picture.src = await viewableAddress(path)
  try {
    await picture.decode()
  } finally {
    releaseAddress(picture.src)
  }
  return { path, width: picture.naturalWidth, height: picture.naturalHeight }
}

async function entriesAt(path: string): Promise<Entry[]> {
  const entry = temporary.get(path)
  return entry ? [entry] : findEntries(path)
}

function infoOf({ path, bytes, modified }: Entry): FileInfo {
  return { path, size: bytes?.size ?? 0, modified, isFolder: !bytes }
}

async function toBlob(bytes: Blob | string): Promise<Blob> {
  if (typeof bytes !== 'string') return bytes
  return bytes.startsWith('data:') ? (await fetch(bytes)).blob() : new Blob([bytes], { type: 'text/plain' })
}

/** Each file gets its own folder, so that it can keep its name. */
function uniquePath(folder: string, name: string): string {
  const unique = Date.now().toString(36) + Math.random().toString(36).slice(2, 8)
  return `${folder}${unique}/${name.replaceAll('/', '_')}`
}

const notSaved = (): Failure => ({ code: 507, message: t('kit.files.notSaved') })

const missing = (): Failure => ({ code: 404, message: t('kit.files.missing') })
