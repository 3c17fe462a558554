/*
 * Opens the image preview and shows a failure instead of passing it on.
 */
import { showFailure } from '@/kit/state'
import { previewImage } from '@/community/core/appBridge'

export function preview(urls: string[], current = 0): void {
  previewImage({ urls, current }).catch(showFailure)
}
