import { previewImage, type PreviewOptions } from '@/community/core/appBridge'
import { showFailure } from '../failure'

/** Shows pictures full screen, or says why it can't. */
export function showPictures(options: PreviewOptions): void {
  previewImage(options).catch(showFailure)
}
