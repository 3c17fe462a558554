import { computed, reactive, ref } from 'vue'
import { delay } from '@/kit/delay'
import { toast } from '@/kit/feedback'
import { onUnload } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { useInit, usePickedMedia } from '@/community/store'
import type { EditorForm } from '../editor/form'
import { pickVideo } from '../menu/pickVideo'
import { createUploader } from './cloud/clients'
import { uploadInParts } from './cloud/uploadInParts'

const FULL_RING_MS = 500

/** The video of a post: picks it, uploads it, and keeps the form's video fields in step with what is shown. */
export function useVideoUpload(form: EditorForm) {
  const init = useInit()
  const picked = usePickedMedia()
  const videoBlob = ref('')
  /** Undefined until bytes go. */
  const percent = ref<number>()
  let isLeft = false

  /** Uploads the video that a picker has left in the store, if there is one. */
  const uploadPicked = useAction(async () => {
    const { publishVideo: file, publishVideoRes: pick } = picked
    picked.updatePublishVideo('')
    if (!(file instanceof File) || !pick) return
    const client = createUploader(init.config)
    if (!client) return toast(t('videoEditor.unavailable'))

    percent.value = undefined
    videoBlob.value = pick.tempFilePath
    try {
      const { fileId, videoUrl, coverUrl } = await uploadInParts(client, file, (fraction) => {
        percent.value = Math.max(1, Math.ceil(fraction * 100))
      })
      if (isLeft) return
      Object.assign(form, { videoId: fileId, videoUrl, videoTime: String(pick.duration || '') })
      if (!form.isCoverChosen) form.videoCover = coverUrl
    } catch (reason) {
      if (isLeft) return
      // The video that was replaced is off the screen, so it must not be published either.
      Object.assign(form, { videoId: '', videoUrl: '', videoCover: '', isCoverChosen: false, videoTime: '' })
      videoBlob.value = ''
      throw reason
    }
    toast(t('editor.uploaded'))
    await delay(FULL_RING_MS)
  })

  const doUploadVideo = useAction(async () => (await pickVideo()) && uploadPicked())

  /** For the video that opens the editor. The cover that comes back with an unsent text was chosen for another one. */
  function uploadFirst(): void {
    if (picked.publishVideo) form.isCoverChosen = false
    void uploadPicked()
  }

  function setCover(address: string): void {
    Object.assign(form, { videoCover: address, isCoverChosen: true })
  }

  onUnload(() => (isLeft = true))

  return reactive({
    src: computed(() => (form.videoId || uploadPicked.isBusy ? videoBlob.value || form.videoUrl : '')),
    /** A replaced video's own cover would hide the new one while that is uploaded. */
    poster: computed(() => (uploadPicked.isBusy && !form.isCoverChosen ? '' : form.videoCover)),
    isUploading: computed(() => uploadPicked.isBusy && videoBlob.value !== ''),
    percent,
    uploadFirst,
    doUploadVideo: () => doUploadVideo(),
    setCover,
  })
}
