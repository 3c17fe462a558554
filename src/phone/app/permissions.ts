/*
 * Tells the device layer what to say when a permission is requested, by the action that needs it
 * and the name that a caller picks.
 */
import { explainPermission } from '@/kit/devices'
import { t } from '@/kit/text'

/**
 * A function, so that the words are looked up when they are needed and not at registration.
 */
const text = (key: string) => ({ text: () => t(key) })

/** Registers the explanations shown during permission prompts. A caller picks one by its name. */
export function explainPermissions(): void {
  explainPermission('chooseImage', {
    chooseImage: text('app.appTip95'),
    avatarCamera: text('app.appTip95/avatar/camera'),
    avatarAlbum: text('app.appTip95/avatar/album'),
  })
  explainPermission('scanCode', { scanCode: text('app.appTip95/scan') })
  explainPermission('getLocation', { getLocation: { ...text('app.appTip96'), once: true } })
  explainPermission('makePhoneCall', { makePhoneCall: text('app.appTip93') })
  explainPermission('openBluetoothAdapter', {
    openBluetoothAdapter: { ...text('app.appTip97'), once: true },
  })
}
