import { permissions } from '@/kit/devices'
import { onShow } from '@/kit/pages'

/** Runs when the rider comes back from allowing the position in the phone's settings, and it still `isMissing`. */
export function onLocationAllowed(isMissing: () => boolean, locate: () => unknown): void {
  let wasAllowed = false
  onShow(async () => {
    const isAllowed = await permissions.isGranted('location')
    if (isAllowed && !wasAllowed && isMissing()) locate()
    wasAllowed = isAllowed
  })
}
