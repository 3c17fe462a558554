import { chooseImages } from '@/kit/devices'
import { isCancelled } from '@/kit/failure'
import { loadingHider, showLoading } from '@/kit/feedback'
import { t } from '@/kit/text'
import { sendPicture } from '@/community/api/uploads'
import { showFailure } from '../failure'

/**
 * Lets the user pick a picture and uploads it. Resolves with its path, or with undefined after a cancel or a failure,
 * which it shows.
 */
export async function uploadPicture(): Promise<string | undefined> {
  try {
    const [picture] = await chooseImages({ count: 1 })
    if (!picture) return undefined
    showLoading(t('picture.wait'), { mask: true })
    return (await sendPicture(picture.path).finally(loadingHider())).path
  } catch (reason) {
    if (!isCancelled(reason)) showFailure(reason)
    return undefined
  }
}
