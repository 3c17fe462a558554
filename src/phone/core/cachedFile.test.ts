/*
 * Checks that a picture is downloaded once, fetched anew when its file has gone, and never stored
 * when the answer isn't a picture. The network and the file system are faked, while the storage
 * that links a key to its path is the module `getCachedFile` itself uses.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { files, toFile } from '@/kit/files'
import { download } from '@/kit/network'
import { phoneStorage } from '@/kit/storage'
import { getCachedFile } from './cachedFile'

vi.mock('@/kit/network', () => ({ download: vi.fn() }))
vi.mock('@/kit/files', () => {
  // Vitest moves `vi.mock` above the imports, so the set has to be created inside the factory.
  const kept = new Set<string>()
  return {
    toFile: vi.fn(async () => ({ type: 'image/png' })),
    files: {
      info: async (path: string) => (kept.has(path) ? { path } : undefined),
      remove: async (path: string) => void kept.delete(path),
      async keep(path: string) {
        // The kept copy has a path of its own, so removing the temporary "car-1.png" afterwards
        // leaves "_doc/car-1.png" in place.
        kept.add(`_doc/${path}`)
        return `_doc/${path}`
      },
    },
  }
})

const url = 'https://web/car.png'

beforeEach(() => {
  phoneStorage.clear()
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.mocked(download)
    .mockReset()
    .mockImplementation(() => answer(200))
})

/**
 * The current call is already counted when this runs, so the file's number tells which download
 * produced it.
 */
const answer = (status: number) =>
  Object.assign(Promise.resolve({ status, path: `car-${vi.mocked(download).mock.calls.length}.png` }), {
    abort: () => {},
  })

// The two simultaneous calls must share one download; a second one would show up as "car-2.png".
it('fetches a picture once, and again when its file is gone', async () => {
  expect(await Promise.all([getCachedFile(url, url), getCachedFile(url, url)])).toEqual([
    '_doc/car-1.png',
    '_doc/car-1.png',
  ])
  expect(await getCachedFile(url, url)).toBe('_doc/car-1.png')

  await files.remove('_doc/car-1.png')
  expect(await getCachedFile(url, url)).toBe('_doc/car-2.png')
  expect(phoneStorage.get(url)).toBe('_doc/car-2.png')
})

it('keeps no page or refusal as a picture', async () => {
  vi.mocked(download).mockImplementationOnce(() => answer(404))
  expect(await getCachedFile(url, url)).toBeNull()
  // These answers have status 200, so only the file's type can give them away.
  for (const type of ['text/html', 'application/json']) {
    vi.mocked(toFile).mockResolvedValueOnce(new File([], 'car.png', { type }))
    expect(await getCachedFile(url, url)).toBeNull()
  }
  // A refused file must leave no entry behind, or later calls would take it for the picture.
  expect(phoneStorage.keys()).toEqual([])
})
