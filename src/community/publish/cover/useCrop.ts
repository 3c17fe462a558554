import { ref, shallowRef } from 'vue'
import { chooseImages } from '@/kit/devices'
import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { pictureInfo } from '@/kit/files'
import { cropPicture, type PictureArea } from '@/kit/media'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { sendPicture } from '@/community/api/uploads'
import { showContentFailure } from '@/community/ui/failure'

export interface CroppedCover {
  /** The address of the uploaded picture. */
  cropCloudImg: string
  cropLocalImg: string
  /** The picture before it was cropped, to crop it again in another shape. */
  rawLocalImg: string
}

const DEFAULT_RATIO = 16 / 9

/** Browsers word this for developers, and in English. */
function unreadable(): never {
  throw new Error(t('picture.unreadable'))
}

/** Pick, crop, look, upload. A failed upload keeps the preview, so that it can be tried again. */
export function useCrop(onUploaded: (cover: CroppedCover) => void) {
  const picture = shallowRef<{ shown: string; width: number; height: number }>()
  const cropped = ref('')
  const ratio = ref(DEFAULT_RATIO)

  const pick = useAction(async (known?: string) => {
    const path = known || (await chooseImages({ count: 1 }))[0]?.path
    if (path) picture.value = { ...(await pictureInfo(path).catch(unreadable)), shown: path }
  })

  function open(options: { path?: string; ratio?: number } = {}): Promise<boolean> {
    ratio.value = options.ratio || DEFAULT_RATIO
    return pick(options.path)
  }

  const crop = useAction(async (area: PictureArea) => {
    const source = picture.value
    if (!source) return
    const cut = await cropPicture(source.shown, area).catch(unreadable)
    // It may have been given up meanwhile, or another one picked.
    if (picture.value === source) cropped.value = cut
  })

  const upload = useAction(
    async () => {
      const local = { cropLocalImg: cropped.value, rawLocalImg: picture.value?.shown ?? '' }
      // Whoever went back meanwhile has given it up.
      const isGivenUp = () => cropped.value !== local.cropLocalImg
      toast(t('editor.crop.started'))
      const { path } = await sendPicture(local.cropLocalImg).catch((reason) => {
        throw isGivenUp() ? new Cancelled() : reason
      })
      if (isGivenUp()) return
      onUploaded({ ...local, cropCloudImg: path })
      close()
      toast(t('editor.uploaded'))
    },
    // A picture that was cropped again doesn't wait for the upload that was given up.
    { rowOf: () => cropped.value, onFailure: showContentFailure },
  )

  function close(): void {
    picture.value = undefined
    cropped.value = ''
  }

  return { picture, cropped, ratio, open, pick, crop, upload, close }
}
