/*
 * Tests saving a recording from the transfer to the local index, with the network and the file
 * store replaced. The mocked store keeps its entries in one map, which is emptied before each
 * test, and serve sets what the next download returns. Most tests then compare the media folder
 * with the index, because a failed save must leave neither a file nor an entry.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { files, toTemporaryPath } from '@/kit/files'
import type { Entry } from '@/kit/files/store'
import { download } from '@/kit/network'
import { phoneStorage } from '@/kit/storage'
import { readLocalIndex } from '../media/localIndex'
import { normalizeFile } from '../media/model'
import { MEDIA_FOLDER } from '../media/paths'
import { createDownloadScope } from '../scope'
import { givePlugin, SERVER, useNewPhone } from '../testPlugin'
import { saveRecording, timeoutFor } from './download'

/**
 * Hoisted because vitest moves vi.mock above the imports, and the factory below needs the map.
 */
const stored = vi.hoisted(() => new Map<string, Entry>())

// Replaces only download; the rest of the network module stays real.
vi.mock('@/kit/network', async (original) => ({ ...(await original<object>()), download: vi.fn() }))
vi.mock('@/kit/files/store', () => ({
  findEntries: async (path: string) => [...stored.values()].filter((entry) => entry.path.startsWith(path)),
  putEntry: async (entry: Entry) => void stored.set(entry.path, entry),
  // Gives the number of removed entries: 1 if the path was there, otherwise 0.
  moveEntries: async (path: string) => Number(stored.delete(path)),
}))

/**
 * The listed size is 5, while the tests serve the 4 bytes of "film". A difference is tolerated,
 * and the index gets the measured 4.
 */
const ROW = normalizeFile({ name: 'video/F/a.TS', url: '/video/F/a.TS', size: 5 })

function serve(status: number, body: string): void {
  const transfer = toTemporaryPath(body).then((path) => ({ status, path }))
  // The code under test calls abort on a failed transfer, so the promise needs that method.
  vi.mocked(download).mockReturnValue(Object.assign(transfer, { abort() {} }))
}

const save = (scope = createDownloadScope()) =>
  saveRecording(ROW, { serverUrl: SERVER, ssid: 'DVR', tabKey: 'frontVideo', scope, onProgress() {} })

const mediaPaths = async () => (await files.list(MEDIA_FOLDER)).map(({ path }) => path)

useNewPhone()
beforeEach(() => stored.clear())

test('a new copy replaces the older file and its entry in another bucket', async () => {
  const localPath = await files.write(`${MEDIA_FOLDER}old.ts`, 'older')
  // The old copy sits under rearVideo while the new one is saved under frontVideo, so the
  // replacement has to work across buckets.
  phoneStorage.set('lf_dvr_local_files', { rearVideo: [{ name: ROW.name, localPath }] })
  serve(206, 'film')
  await save()
  const [path, ...others] = await mediaPaths()
  expect(others).toEqual([])
  expect(readLocalIndex()).toMatchObject({ frontVideo: [{ localPath: path, size: 4 }], rearVideo: [] })
})

test.each([
  [404, 'gone', '下载失败：HTTP 404'],
  [200, '', '文件下载失败，请重试'],
])('status %i with the body "%s" leaves nothing behind', async (status, body, message) => {
  serve(status, body)
  await expect(save()).rejects.toThrow(message)
  expect([await mediaPaths(), readLocalIndex().frontVideo]).toEqual([[], []])
})

test('a cancel at the last step leaves nothing behind', async () => {
  const scope = createDownloadScope()
  // Cancels while the cover is being cut, when the file is already in the media folder.
  givePlugin({ extractLocalThumb: () => scope.cancel() })
  serve(200, 'film')
  await expect(save(scope)).rejects.toBeInstanceOf(Cancelled)
  expect([await mediaPaths(), readLocalIndex().frontVideo]).toEqual([[], []])
})

test('a full storage is no success', async () => {
  // A write that reports false must surface as an error, though the download itself went well.
  vi.spyOn(phoneStorage, 'set').mockReturnValue(false)
  serve(200, 'film')
  await expect(save()).rejects.toThrow('本地列表写入失败')
})

test('the time limit grows with the size', () => {
  // 10 MiB at 51,200 bytes per second take 204,800 ms. An unknown size gets the minimum, and 1 GiB
  // would need about 20,971 s, so it gets the maximum.
  expect([undefined, 10 * 1024 ** 2, 1024 ** 3].map(timeoutFor)).toEqual([120_000, 204_800, 600_000])
})
