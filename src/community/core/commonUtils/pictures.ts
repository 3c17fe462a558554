import { chooseImages } from '@/kit/devices'
import { isCancelled } from '@/kit/failure'
import { hideLoading, showLoading } from '@/kit/feedback'
import { cropPicture } from '@/kit/media'
import { t } from '@/kit/text'
import { sendPicture } from '@/community/api/uploads'
import { showFailure } from '../failure'

/** Lets a person pick a picture and stores it. Undefined when that came to nothing: the reason was told. */
export async function uploadPicture(): Promise<string | undefined> {
  try {
    const [picture] = await chooseImages({ count: 1 })
    if (!picture) return undefined
    showLoading(t('picture.wait'), { mask: true })
    return (await sendPicture(picture.path)).path
  } catch (reason) {
    if (!isCancelled(reason)) showFailure(reason)
    return undefined
  } finally {
    hideLoading()
  }
}

const SHAPE = 5 / 4

/** Cuts the middle out of a picture, five wide and four high; one of that shape stays as it is. */
export async function clipImage(path: string, width: number, height: number): Promise<string> {
  const shape = width / height
  if (shape === SHAPE) return path
  // What is left of either side.
  const wide = Math.min(SHAPE / shape, 1)
  const high = Math.min(shape / SHAPE, 1)
  const area = { x: (1 - wide) / 2, y: (1 - high) / 2, width: wide, height: high }
  return cropPicture(path, area, { type: 'jpg', longest: Infinity })
}
