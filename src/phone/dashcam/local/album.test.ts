/*
 * Follows recordings from the phone's index into the album: first how the plug-in's callbacks are
 * read, then how a batch advances, fails and is canceled, and last how local files are removed.
 * Before each test the index is filled with three front recordings, and the album permission is
 * granted.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { DASHCAM_MODULE } from '@/kit/devices/dashcam'
import { provideModule } from '@/kit/devices/nativeModules'
import { simulation } from '@/kit/devices/simulation'
import { toast } from '@/kit/feedback'
import { files } from '@/kit/files'
import { phoneStorage } from '@/kit/storage'
import { nativeSaveLocalMediaToAlbum } from '../bridge/album'
import { readLocalIndex } from '../media/localIndex'
import { givePlugin, useNewPhone } from '../testPlugin'
import { batchPercent, useAlbumExport } from './useAlbumExport'
import { useLocalFiles } from './useLocalFiles'

vi.mock('@/kit/feedback', () => ({ confirm: async () => true, toast: vi.fn() }))

function callBackWith(...callbacks: object[]): void {
  provideModule(DASHCAM_MODULE, { saveLocalMediaToAlbum: (_, done) => callbacks.forEach(done) })
}

const lastToast = () => JSON.stringify(vi.mocked(toast).mock.lastCall)

useNewPhone()
beforeEach(() => {
  simulation.permissions.album = 'granted'
  const frontVideo = ['a.TS', 'b.TS', 'c.TS'].map((name) => ({
    name,
    localPath: `_doc/lf_dvr/media/${name}`,
  }))
  phoneStorage.set('lf_dvr_local_files', { frontVideo })
  // Every path counts as an existing file of 9 bytes, since there are no real files behind the
  // index.
  vi.spyOn(files, 'info').mockImplementation(async (path) => ({
    path,
    size: 9,
    modified: 0,
    isFolder: false,
  }))
})

// The error carries a foreign request id, so it must not end the save. After 10, the values 5 and
// 10 bring no advance and are dropped, while 30 passes. The last callback names no event, yet its
// `ok: 1` ends the save as a success.
test("stale progress and another export's callbacks are dropped", async () => {
  const progress = [10, 5, 10, 30, 100, 100].map((percent) => ({ data: { percent } }))
  callBackWith({ event: 'progress' }, { event: 'error', requestId: 'other' }, ...progress, {
    message: 'saved',
    ok: 1,
  })
  const percents: number[] = []
  const { ok } = await nativeSaveLocalMediaToAlbum({ path: 'a' }, (percent) => percents.push(percent))
  expect([ok, percents]).toEqual([true, [10, 30, 100, 100]])
})

// Signs of failure outweigh signs of success: the text `'false'` counts as false, a nonzero code
// inside `data` beats an outer `ok`, and a cancellation beats `ok` and clears the uri. Code 0 with
// `done` is a success.
test.each([
  [
    { success: 'false', message: 'done' },
    { ok: false, message: '保存到相册失败，请重试' },
  ],
  [
    { ok: true, data: { code: 3, message: 'full' } },
    { ok: false, message: 'full' },
  ],
  [
    { ok: true, event: 'Cancelled', uri: 'x' },
    { canceled: true, message: '已取消', uri: '' },
  ],
  [
    { code: 0, event: 'done', uri: 'x' },
    { ok: true, uri: 'x' },
  ],
])('the callback %o ends the save', async (callback, result) => {
  callBackWith(callback)
  expect(await nativeSaveLocalMediaToAlbum({ path: 'a' })).toMatchObject(result)
})

test('every file has its share of the bar', () => {
  // The bar starts at 1, and even a finished file stops at 99. Halfway through the second of three
  // files, 1.5 of 3, it shows 49.
  expect([batchPercent(0, 3, 0), batchPercent(1, 3, 50), batchPercent(0, 1, 100)]).toEqual([1, 49, 99])
})

test('a failure stops the batch at its file', async () => {
  const saveLocalMediaToAlbum = vi.fn(({ name }) => ({ ok: name === 'a.TS', message: 'album full' }))
  givePlugin({ saveLocalMediaToAlbum })
  const { save, progress } = useAlbumExport(ref(true))
  expect(await save(readLocalIndex().frontVideo)).toBe(false)
  // `a.TS` is saved and `b.TS` refused, so `c.TS` is never tried.
  expect(saveLocalMediaToAlbum).toHaveBeenCalledTimes(2)
  expect(progress).toMatchObject({ isRunning: false, index: 2 })
  expect(lastToast()).toContain('album full')
})

test('without the plug-in a transport stream asks for an update', async () => {
  await useAlbumExport(ref(true)).save(readLocalIndex().frontVideo)
  expect(lastToast()).toContain('请更新 App')
})

test.each([
  ['android', '已取消'],
  ['ios', '已保存1个后取消'],
] as const)('on %s, a cancel that is too late for the first file says "%s"', async (os, text) => {
  simulation.os = os
  const { save, cancel } = useAlbumExport(ref(true))
  // The plug-in cancels from within the first save and then still reports success. The batch
  // returns false on both systems, but only on iOS does the first file count as saved.
  givePlugin({ saveLocalMediaToAlbum: () => cancel().then(() => ({ ok: true })) })
  expect(await save(readLocalIndex().frontVideo)).toBe(false)
  expect(toast).toHaveBeenLastCalledWith(text)
})

// The removal goes on past the failure: `a.TS` and `c.TS` leave the index, and the toast counts
// the one that stays.
test("a file that can't be removed keeps its entry", async () => {
  vi.spyOn(files, 'remove').mockImplementation(async (path) => {
    if (path.endsWith('b.TS')) throw new Error('locked')
  })
  const { rows, remove } = useLocalFiles('frontVideo', ref(true))
  await remove(rows.value)
  expect(readLocalIndex().frontVideo).toMatchObject([{ name: 'b.TS' }])
  expect(toast).toHaveBeenLastCalledWith('1个文件未能删除，请重试')
})
