// @vitest-environment node
import 'fake-indexeddb/auto'
import { beforeEach, expect, it, vi } from 'vitest'
import { files, toFile, toTemporaryPath, loadableAddress } from '.'

const paths = async (folder: string) => (await files.list(folder)).map(({ path }) => path)
const text = async (path: string) => (await files.read(path)).text()

// The tests share one fake database, so what an earlier one saved has to go first. Removing an
// absent folder deletes nothing and doesn't reject.
beforeEach(() => files.remove('_doc'))

it('finds a file by each form of its path', async () => {
  const path = await files.write('_doc/lf_dvr/media/前 1.mp4', 'film')
  const absolute = files.absolutePath(path)
  expect(absolute).toMatch(/^file:\/\/\/.+\/doc\/lf_dvr\/media\/前 1.mp4$/)
  for (const form of [path, absolute, absolute.slice('file://'.length)]) {
    expect(await text(form)).toBe('film')
    expect(files.relativePath(form)).toBe(path)
  }
  expect(files.relativePath('/elsewhere/doc/a')).toBe('/elsewhere/doc/a')
})

it('lists, moves and removes whole folders, and nothing beside them', async () => {
  await files.makeFolder('_doc/trip/')
  await files.write('_doc/trip/a.png', 'a')
  await files.write('_doc/trip/deep/b.png', 'bb')
  // The key of this file lies in the range that the store reads for "_doc/trip", because "." sorts
  // before "/" and "0". Without the filter that follows, the file would be moved along with the
  // folder.
  await files.write('_doc/trip.png', 'beside')
  expect(await paths('_doc')).toEqual(['_doc/trip', '_doc/trip.png'])
  expect(await paths('_doc/trip/')).toEqual(['_doc/trip/a.png', '_doc/trip/deep'])

  await files.move('_doc/trip', '_doc/old/trip')
  expect(await files.info('_doc/trip')).toBeUndefined()
  expect(await files.info('_doc/old/trip/deep/b.png')).toMatchObject({ size: 2, isFolder: false })
  await files.remove('_doc/old')
  expect(await paths('_doc')).toEqual(['_doc/trip.png'])
  await expect(files.read('_doc/old/trip/a.png')).rejects.toMatchObject({ code: 404 })
  await expect(files.move('_doc/old', '_doc/new')).rejects.toMatchObject({ code: 404 })
})

it('keeps a temporary file beyond the document', async () => {
  const picture = await toTemporaryPath('data:image/png;base64,AAEC', 'a/b.png')
  const kept = await files.keep(picture)
  expect(kept).toMatch(/^_doc\/saved\/.+\/a_b\.png$/)
  expect(await toFile(picture)).toMatchObject({ name: 'a_b.png', type: 'image/png', size: 3 })

  // A fresh copy of the module starts with an empty map of temporary files, as a new document
  // would, while the fake database stays. So the kept copy is found again and the temporary one
  // isn't.
  vi.resetModules()
  const next = await import('.')
  expect(await next.files.info(picture)).toBeUndefined()
  expect(await next.files.info(kept)).toMatchObject({ size: 3 })
})

it.each([
  ['_www/static/a.png', 'https://app/x/static/a.png'],
  ['/static/a.png', 'https://app/x/static/a.png'],
  ['https://web/a.png', 'https://web/a.png'],
  ['data:,a', 'data:,a'],
  ['_downloads/a.png', undefined],
])('loads %s from %s in every document', (path, address) => {
  for (const document of ['', 'index.html#/a/b', 'hybrid/html/cmty/index.html?a=/b#/']) {
    vi.stubGlobal('location', { href: `https://app/x/${document}` })
    expect(loadableAddress(path)).toBe(address)
  }
})

it('says so when the phone has no room for a file', async () => {
  // The error is thrown inside the transaction callback, and `write` turns that rejection into its
  // own failure.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await expect(files.write('_doc/film.mp4', 'film')).rejects.toMatchObject({
    message: '文件保存失败，请检查手机的存储空间',
  })
})
