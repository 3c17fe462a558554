/*
 * Guards the way to the scan page. The action stops if a navigation is already locked, settles the
 * camera permission on iOS, and then either navigates or explains the refusal. The page may close
 * during each wait, so pageAlive is read again before anything more happens to it.
 */
import type { Ref } from 'vue'
import { permissions } from '@/kit/devices'
import { alert, confirm, toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { CAMERA_PERMISSION_DENIED, nativePrepareQrScan } from '../bridge/scanner'
import { isDvrNavLocked, navigateDvrOnce } from '../navigation'
import { isIosDvr } from '../platform'

/** Opens the scan page. On iOS it is busy while the camera permission is settled first. */
export function useScanRequest(pageAlive: Readonly<Ref<boolean>>) {
  async function explainRefusal({ code, message }: { code: string; message: string }): Promise<void> {
    const title = t('dvr.scan.noCamera')
    const content = message || t('dvr.scan.notAuthorized')
    // Only a denied permission can be changed in the settings, so other codes get a plain notice.
    if (code !== CAMERA_PERMISSION_DENIED) return alert(content, { title, confirmText: t('dvr.gotIt') })
    const opensSettings = await confirm({ title, content, confirmText: t('dvr.toSettings') })
    if (opensSettings && pageAlive.value) permissions.gotoAppPermissionSetting()
  }

  return useAction(
    async () => {
      if (isDvrNavLocked()) return
      const preparation = isIosDvr() ? await nativePrepareQrScan() : undefined
      if (!pageAlive.value) return
      // Not awaited, so the action is over while the dialog is still open.
      if (preparation?.ok === false) void explainRefusal(preparation)
      else navigateDvrOnce('/pages/dvr/scan')
    },
    { onFailure: () => pageAlive.value && toast(t('dvr.scan.cannotStart')) },
  )
}
