import { Cancelled } from '@/kit/failure'
import { t } from '@/kit/text'
import { failure } from '../callDevice'

/** False where the browser has no share menu, or one that doesn't take this. */
export const hasShareMenu = (data: ShareData): boolean => navigator.canShare?.(data) ?? false

export async function openShareMenu(data: ShareData): Promise<void> {
  try {
    await navigator.share(data)
  } catch (reason) {
    if (reason instanceof DOMException && reason.name === 'AbortError') throw new Cancelled()
    throw failure(1, t('device.failed'))
  }
}
