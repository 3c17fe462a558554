import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { usePickedMedia } from '@/community/store'
import { type EditorForm, readForm } from '../editor/form'
import { createUploader } from './cloud/clients'
import { uploadInParts } from './cloud/uploadInParts'
import { useVideoUpload } from './useVideoUpload'

vi.mock('@/kit/feedback')
vi.mock('./cloud/clients')
vi.mock('./cloud/uploadInParts')

it('drops the cover of a video that was replaced, but keeps one that the member has chosen, also after a reload', async () => {
  setActivePinia(createPinia())
  const limits = { partBytes: 1, parallelParts: 1, retries: 0, retryDelayMs: 0, resumes: false }
  vi.mocked(createUploader).mockReturnValue({ ...limits, authorise: vi.fn() })
  vi.mocked(uploadInParts).mockResolvedValue({ fileId: '8', videoUrl: 'new.mp4', coverUrl: '' })

  async function replaceVideo(form: EditorForm): Promise<void> {
    const picked = usePickedMedia()
    picked.updatePublishVideo(new File([], 'ride.mp4'))
    picked.updatePublishVideoRes({ tempFilePath: 'blob:', duration: 9, size: 1 })
    await useVideoUpload(form).uploadPicked()
  }

  const form = readForm({ videoId: '7', videoUrl: 'old.mp4', videoCover: 'old.jpg' })
  await replaceVideo(form)
  expect(form).toMatchObject({ videoId: '8', videoCover: '' })
  useVideoUpload(form).setCover('own.jpg')
  const reloaded = readForm(form)
  await replaceVideo(reloaded)
  expect(reloaded.videoCover).toBe('own.jpg')
})
