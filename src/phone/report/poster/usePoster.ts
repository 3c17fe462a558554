import { ref } from 'vue'
import { saveToAlbum, share } from '@/kit/devices'
import { isCancelled } from '@/kit/failure'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'

const showText = (key: string) => ({
  onFailure: (reason: unknown) => void (isCancelled(reason) || toast(t(key))),
})

/** A poster that is drawn once. Saving or sharing waits while it is being drawn, and is dropped if that fails. */
export function usePoster(draw: () => Promise<string>) {
  const isShown = ref(false)
  const image = ref('')
  let drawing: Promise<boolean> | undefined

  const generate = useAction(async () => (image.value = await draw()), showText('report.poster.failed'))

  function prepare(): void {
    if (!image.value && !generate.isBusy) drawing = generate()
  }

  function show(): void {
    isShown.value = true
    prepare()
  }

  async function isReady(): Promise<boolean> {
    if (generate.isBusy) await drawing
    else if (!image.value) toast(t('report.poster.missing'))
    return image.value !== ''
  }

  const saveShareImageToAlbum = useAction(async () => {
    if (!(await isReady())) return
    showLoading(t('report.poster.saving'))
    await saveToAlbum(image.value).finally(hideLoading)
    toast({ text: t('report.poster.saved'), icon: 'success' })
  }, showText('report.poster.saveFailed'))

  const openNativeShare = useAction(async () => {
    // The phone's menu would cover whatever a rider does who has closed the poster meanwhile.
    if ((await isReady()) && isShown.value) await share.system({ picture: image.value })
  }, showText('report.poster.shareFailed'))

  return { isShown, image, generate, prepare, show, saveShareImageToAlbum, openNativeShare }
}
