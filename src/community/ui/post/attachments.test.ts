/*
 * Checks what is read from an attachment's record, its full name and the kind of its preview, and
 * then a download from the address to the saved file. The transfer, the album and the attachment
 * API are mocks, so each download case is driven by the address and the status that they return.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { saveFile } from '@/kit/devices/album'
import { download } from '@/kit/network'
import { getThreadDownloadUrl } from '@/community/api/attachments'
import { useInit } from '@/community/store'
import { downloadAttachment, fileNameOf, previewKindOf } from './attachments'

vi.mock('@/kit/devices/album')
vi.mock('@/kit/feedback')
vi.mock('@/kit/network/transfer')
vi.mock('@/community/api/attachments')

const file = (fields: object) => ({
  id: '1',
  name: '',
  fileName: '',
  fileFormat: '',
  size: '',
  url: '',
  ...fields,
})

beforeEach(() => {
  // The download cases compare the whole list of saveFile calls, so a call left from an earlier
  // case would fail the next one.
  vi.clearAllMocks()
  setActivePinia(createPinia())
  useInit().setInitConfig({ file_show_open: '1', doc_type: 'pdf,docx', tencent_video_is_open: '1' })
})

// The name "怠速 v1.2" ends in ".2" but its fileFormat is ".mp3", so the extension is added. "pdf"
// has no dot and therefore no extension, which is why it gets no preview although doc_type lists
// pdf.
it.each([
  [{ name: '六道湾.MP4' }, '六道湾.MP4', 'video'],
  [{ name: '路书.pdf', fileFormat: '.pdf' }, '路书.pdf', 'document'],
  [{ fileName: '怠速 v1.2', fileFormat: '.mp3' }, '怠速 v1.2.mp3', 'audio'],
  [{ name: '轨迹.gpx' }, '轨迹.gpx', undefined],
  [{ name: 'pdf' }, 'pdf', undefined],
])('reads the attachment %j', (fields, name, kind) => {
  expect([fileNameOf(file(fields)), previewKindOf(file(fields))]).toEqual([name, kind])
})

it('offers no preview where no cloud service makes one', () => {
  useInit().setInitConfig({ tencent_video_is_open: '0' })
  expect(previewKindOf({ name: '路书.pdf' })).toBeUndefined()
})

// The token goes along only if the address, resolved against configBaseUrl, has the same origin. A
// relative address therefore carries it, and its 404 shows that an error page isn't saved as the
// file.
it.each([
  { address: `${location.origin}/files/1`, status: 200, hasToken: true, saved: [['_tmp/1', '路书.pdf']] },
  { address: 'https://storage.test/1', status: 200, hasToken: false, saved: [['_tmp/1', '路书.pdf']] },
  { address: '/files/1', status: 404, hasToken: true, saved: [] },
])('downloads from $address with status $status', async ({ address, status, hasToken, saved }) => {
  vi.mocked(getThreadDownloadUrl).mockResolvedValue(address)
  vi.mocked(download).mockResolvedValue({ status, path: '_tmp/1' })
  await downloadAttachment(file({ fileName: '路书', fileFormat: '.pdf' }), '7')

  expect('access-token' in (vi.mocked(download).mock.lastCall?.[0].headers ?? {})).toBe(hasToken)
  expect(vi.mocked(saveFile).mock.calls).toEqual(saved)
})
