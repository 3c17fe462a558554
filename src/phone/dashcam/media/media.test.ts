import { expect, test, vi } from 'vitest'
import { asText } from '@/kit/data'
import { files } from '@/kit/files'
import { timeOfName } from '../player/model'
import { useDvrStore } from '../store'
import { givePlugin, SERVER, useNewPhone } from '../testPlugin'
import { findDownloadedMedia, migrateLegacyLocalStore } from './localIndex'
import { alignMediaUrl, datedLinesOf, isListableDvrFile, mediaSourceKey, normalizeFile } from './model'
import { normalizeStoredLocalPath, resolveLocalDisplayPath, safeFileName, toFileUrl } from './paths'
import { hydrateListThumbs, thumbDisplaySrc } from './thumbs'

/**
 * The `/R/` folder makes it a rear recording; the file name alone, without an R before its
 * extension, would count as front.
 */
const RECORD = {
  name: 'video/X/R/a.TS',
  url: 'http://1.1.1.1/video/X/R/a.TS',
  time: '2024-01-05 07:08:09',
  size: 9,
}

useNewPhone()

test("a camera's record becomes a row with a stable source key", () => {
  const row = normalizeFile(RECORD)
  expect(row).toMatchObject({ camera: 'rear', delPath: 'X/R/a.TS', date: '2024/01/05', timeText: '07:08:09' })
  // Spelled out in full because stored keys are compared as text: another order or spacing would
  // orphan existing downloads.
  expect(mediaSourceKey(row, 'DVR')).toBe('["DVR","X/R/a.TS","2024-01-05 07:08:09",9]')
  expect(alignMediaUrl(row.url, 'http://2.2.2.2:80')).toBe('http://2.2.2.2:80/video/X/R/a.TS')
})

// Undefined and 'big' both become an unknown size, which is listed. Null converts to 0 and is
// refused like a real 0.
test.each([
  [{ size: undefined }, true],
  [{ size: 'big' }, true],
  [{ size: 0 }, false],
  [{ size: null }, false],
  [{ name: ' ' }, false],
])('listing a record with %o: %s', (change, isListed) => {
  expect(isListableDvrFile(normalizeFile({ ...RECORD, ...change }))).toBe(isListed)
})

test('broken thumbnails do not keep the later ones from loading', async () => {
  vi.spyOn(files, 'list').mockResolvedValue([])
  useDvrStore().setSession({ serverUrl: SERVER })
  givePlugin({ downloadFile: ({ url }) => ({ ok: !asText(url).includes('broken'), base64: 'AA' }) })
  const rows = ['broken1', 'a', 'broken2', 'b', 'c'].map((name) => normalizeFile({ name, thumb_url: name }))
  // Each call has a limit of 2, so the five rows take repeated calls, and the loop ends when one
  // resolves to a falsy value.
  while (await hydrateListThumbs(rows, { limit: 2, isStale: () => false }));
  expect(rows.filter(thumbDisplaySrc).map(({ name }) => name)).toEqual(['a', 'b', 'c'])
})

test('rows are laid out by day, two to a line', () => {
  // Day A holds rows 0, 2 and 3, so it fills two lines, of which the second has no date. Row 1 has
  // no date and its group comes second.
  const lines = datedLinesOf(['A', '', 'A', 'A'].map((date, index) => ({ id: `${index}`, date })))
  expect(lines.map(({ date, rows }) => [date, rows.map(({ id }) => id).join()])).toEqual([
    ['A', '0,2'],
    [undefined, '3'],
    ['未知日期', '1'],
  ])
})

// In the buckets, 'aR.TS' stays at the front because the bucket outweighs the name; in the flat
// form the name decides, giving rear. An Event folder or an EMER prefix moves an entry to the
// event tab, even a photo, while other photos vanish. `frontPhoto` marks the form but isn't read.
test.each([
  ['no record', 'text', {}],
  [
    'buckets',
    {
      frontVideo: [{ name: 'aR.TS' }, null, { name: 'x/Event/b.TS' }, { name: 'c.jpg' }],
      frontPhoto: [{ name: 'd.TS' }],
    },
    { frontVideo: ['aR.TS'], event: ['x/Event/b.TS'] },
  ],
  [
    'the flat form',
    { videos: [{ name: 'aR.TS' }], photos: [{ name: 'b.jpg' }, { name: 'EMER1.jpg' }] },
    { rearVideo: ['aR.TS'], event: ['EMER1.jpg'] },
  ],
])('reads a stored index of %s', (_, stored, names) => {
  const buckets = Object.entries(migrateLegacyLocalStore(stored)).filter(([, bucket]) => bucket.length)
  expect(Object.fromEntries(buckets.map(([key, bucket]) => [key, bucket.map(({ name }) => name)]))).toEqual(
    names,
  )
})

// A stored source key decides alone: under another ssid it fails although name, time and size
// agree. Without one, the path is compared with host and query removed; a missing time or size is
// no obstacle, but 10 bytes against 9 is.
test.each([
  [{ sourceKey: mediaSourceKey(normalizeFile(RECORD), 'DVR') }, true],
  [{ ...RECORD, sourceKey: mediaSourceKey(normalizeFile(RECORD), 'another') }, false],
  [{ sourceUrl: 'http://9.9.9.9/video/X/R/a.TS?x' }, true],
  [{ ...RECORD, size: 10 }, false],
])('the entry %o is a copy: %s', (entry, isCopy) => {
  // The local path is needed, since an entry with neither path nor URL never matches.
  const store = migrateLegacyLocalStore({ rearVideo: [{ ...entry, localPath: '_doc/a.ts' }] })
  expect(findDownloadedMedia(store, normalizeFile(RECORD), 'DVR') !== undefined).toBe(isCopy)
})

// Web addresses pass unchanged, and an absolute path outside the app's folder can't be displayed.
// 'video/..' leaves no usable name, so one with varying digits is made up and checked by pattern.
test.each([
  [normalizeStoredLocalPath, 'file:///old/doc/lf_dvr/media/a.ts', '_doc/lf_dvr/media/a.ts'],
  [normalizeStoredLocalPath, 'http://a/lf_dvr/b.ts', 'http://a/lf_dvr/b.ts'],
  [toFileUrl, '/a/b.ts', 'file:///a/b.ts'],
  [resolveLocalDisplayPath, 'a.jpg', '_doc/lf_dvr/media/a.jpg'],
  [resolveLocalDisplayPath, 'C:\\x\\lf_dvr\\thumbs\\a.jpg', '_doc/lf_dvr/thumbs/a.jpg'],
  [resolveLocalDisplayPath, '/elsewhere/a.jpg', ''],
  [timeOfName, 'video/Event/R/EMER250101-123456R.TS', '12:34:56'],
  [safeFileName, 'video/F/FILE1 2.TS?x=1', 'FILE1_2.TS'],
  [safeFileName, 'video/..', expect.stringMatching(/^dvr_\d+\.ts$/)],
])('%o turns %s into %s', (convert, path, converted) => {
  // `toEqual` rather than `toBe`, because the last case expects a matcher and not a plain string.
  expect(convert(path)).toEqual(converted)
})
