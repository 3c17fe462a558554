import { chooseVideo } from '@/kit/devices'
import { toast } from '@/kit/feedback'
import { toFile } from '@/kit/files'
import { t } from '@/kit/text'
import { useInit, usePickedMedia } from '@/community/store'

const BYTES_PER_MB = 1024 * 1024

/** Picks a video and leaves it in the store for its editor. Resolves with false if it is too large. */
export async function pickVideo(): Promise<boolean> {
  const { path, size, seconds } = await chooseVideo()
  const { video_size } = useInit().config
  if (video_size && size > video_size * BYTES_PER_MB) {
    toast(t('editor.menu.videoTooLarge'))
    return false
  }
  const picked = usePickedMedia()
  picked.updatePublishVideo(await toFile(path, `agr-${Date.now()}.mp4`))
  picked.updatePublishVideoRes({ tempFilePath: path, duration: seconds, size })
  return true
}
