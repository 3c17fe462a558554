import { permissions } from '@/kit/devices'
import { onShow } from '@/kit/pages'

/** Runs when the page shows again, the position `isMissing` and the rider has allowed it in the phone's settings. */
export function onLocationAllowed(isMissing: () => boolean, locate: () => unknown): void {
  onShow(async () => {
    if (isMissing() && (await permissions.isGranted('location'))) locate()
  })
}
