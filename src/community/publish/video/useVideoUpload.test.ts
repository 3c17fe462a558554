/*
 * Checks which cover a post ends up with, and which poster is shown, when its video is replaced.
 * The store of picked media is real, while the picker, the client and the upload are mocked, so a
 * test first leaves a file in the store with pick() and then starts the upload.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { usePickedMedia } from '@/community/store'
import { type EditorForm, readForm } from '../editor/form'
import { createUploader } from './cloud/clients'
import { uploadInParts } from './cloud/uploadInParts'
import { useVideoUpload } from './useVideoUpload'

vi.mock('@/kit/feedback')
vi.mock('./cloud/clients')
vi.mock('./cloud/uploadInParts')
vi.mock('../menu/pickVideo', () => ({ pickVideo: async () => true }))

beforeEach(() => {
  setActivePinia(createPinia())
  const limits = { partBytes: 1, parallelParts: 1, retries: 0, retryDelayMs: 0, resumes: false }
  // Without a client the upload would end with a notice before it touches the form.
  vi.mocked(createUploader).mockReturnValue({ ...limits, authorise: vi.fn() })
  vi.mocked(uploadInParts).mockResolvedValue({ fileId: '8', videoUrl: 'new.mp4', coverUrl: '' })
})

function pick(): void {
  // Both values are needed, and an upload empties the first, so each further upload needs a new
  // pick.
  const picked = usePickedMedia()
  picked.updatePublishVideo(new File([], 'ride.mp4'))
  picked.updatePublishVideoRes({ tempFilePath: 'blob:', duration: 9, size: 1 })
}

it('keeps a cover that the member has chosen when the video is replaced, but not for the next post', async () => {
  async function replaceVideo(form: EditorForm): Promise<void> {
    pick()
    await useVideoUpload(form).doUploadVideo()
  }

  const form = readForm({ videoId: '7', videoUrl: 'old.mp4', videoCover: 'old.jpg' })
  await replaceVideo(form)
  expect(form).toMatchObject({ videoId: '8', videoCover: '' })
  useVideoUpload(form).setCover('own.jpg')
  // Reading the form anew must keep isCoverChosen, or the next upload would overwrite own.jpg.
  const reloaded = readForm(form)
  await replaceVideo(reloaded)
  expect(reloaded.videoCover).toBe('own.jpg')

  // Nothing is picked at this point, so the mark of a chosen cover stays.
  useVideoUpload(reloaded).uploadFirst()
  expect(reloaded.videoCover).toBe('own.jpg')
  pick()
  useVideoUpload(reloaded).uploadFirst()
  await vi.waitFor(() => expect(reloaded.videoCover).toBe(''))
})

it('hides the cover of a replaced video while the new one is uploaded, unless the member has chosen it', async () => {
  // The poster is a computed value: on a plain object it would not notice setCover and would stay
  // empty.
  const form = reactive(readForm({ videoId: '7', videoUrl: 'old.mp4', videoCover: 'old.jpg' }))
  const video = useVideoUpload(form)
  const shown: string[] = []
  vi.mocked(uploadInParts).mockImplementation(async () => {
    shown.push(video.poster)
    video.setCover('own.jpg')
    shown.push(video.poster)
    return { fileId: '8', videoUrl: '', coverUrl: '' }
  })
  pick()
  await video.doUploadVideo()
  expect(shown).toEqual(['', 'own.jpg'])
})
