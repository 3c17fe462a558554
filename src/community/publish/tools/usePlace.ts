/*
 * Finds where the author is and writes it into the form: the device gives coordinates, the
 * back-end turns them into an address. Either step may fail without throwing, and the form is
 * changed only when an address was found.
 */
import { getPosition } from '@/kit/devices'
import { alert, loadingHider, showLoading, toast } from '@/kit/feedback'
import { readAll } from '@/kit/fields'
import { useUntilVisible } from '@/kit/pages'
import { t } from '@/kit/text'
import { getRealyAddress } from '@/community/api/publishing'
import type { EditorKind } from '../editor/editorKinds'
import { type EditorForm, placeFields } from '../editor/form'

export function usePlace(form: EditorForm, { name }: EditorKind) {
  const untilVisible = useUntilVisible()

  async function getLocation(): Promise<void> {
    showLoading(t('editor.place.locating'), { mask: true })
    // Taken right after showing the spinner, so that it hides this one and not a mask shown later.
    const hide = loadingHider()
    const position = await getPosition({ type: 'wgs84', highAccuracy: true, altitude: true }).catch(
      () => undefined,
    )
    const place =
      position &&
      (await getRealyAddress({ lat: position.latitude, lng: position.longitude }).catch(() => undefined))
    hide()

    await untilVisible()
    // A missing position gets a dialog on turning location on; a missing address below gets just a
    // toast.
    if (!position) return alert(t('editor.place.turnOn'), { title: t('editor.place.failed') })
    // Only an article names the street.
    const address = place && (name === 'post' ? place.address : place.address_city + place.address_district)
    // `address` comes last to override the one in `place`: outside articles it is city plus
    // district.
    if (address) Object.assign(form, place, { address })
    else toast(t('editor.place.failed'))
  }

  return { getLocation, delLocation: () => void Object.assign(form, readAll(placeFields, {})) }
}
