/*
 * Asks for one picture and turns the outcome into a path or a message. On Android the camera
 * permission comes first, then the picker, then the size check. Undefined means that there is
 * nothing to go on with, and the caller needs no message of its own.
 */
import { chooseImages, ensureChooseImagePermission } from '@/kit/devices'
import { isCancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'

/**
 * The limit is exclusive: a picture of exactly 5,242,880 bytes is refused and reported as 5.00.
 */
const MAX_BYTES = 5 * 1024 * 1024

/** Picks a picture from the camera or the album and returns its path. Shows failures itself, but not a cancel. */
export async function pickPicture(
  source: 'camera' | 'album',
  permissionType: string,
): Promise<string | undefined> {
  const { os, isHarmony } = systemInfo()
  const isAndroid = os === 'android'
  // `mayTakePicture` has already shown the reason, so this returns quietly.
  if (isAndroid && source === 'camera' && !(await mayTakePicture(permissionType))) return undefined
  try {
    const [picture] = await chooseImages({ count: 1, from: [source], permissionType })
    // The size limit doesn't apply on Android.
    if (picture && (isAndroid || picture.size < MAX_BYTES)) return picture.path
    toast(picture ? t('ui.crop.tooLarge', { size: megabytes(picture.size) }) : t('ui.crop.noPicture'))
  } catch (reason) {
    // On Harmony a failed choice ends without a message, whatever its reason.
    if (!isCancelled(reason) && !isHarmony) toast(t('ui.crop.chooseFailed'))
  }
  return undefined
}

async function mayTakePicture(permissionType: string): Promise<boolean> {
  try {
    const isAllowed = await ensureChooseImagePermission(permissionType)
    if (!isAllowed) toast(t('ui.crop.noCamera'))
    // A refusal and a failed request both end as false, but with different messages.
    return isAllowed
  } catch {
    toast(t('ui.crop.cameraFailed'))
    return false
  }
}

const megabytes = (bytes: number): string => (bytes / 1024 / 1024).toFixed(2)
