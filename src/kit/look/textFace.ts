import { networkAtRest } from '@/kit/network'
import { localTexts } from '@/kit/storage/browserStorage'

const CACHED_KEY = 'look:face'
const SAMPLE_PX = 16

/** Loads our Chinese face, a megabyte, on a device that has none of its own. Text never waits for it. */
export async function loadTextFace(): Promise<void> {
  if (!localTexts.get(CACHED_KEY)) {
    await networkAtRest()
    if (hasChineseFace()) return
  }
  await import('@fontsource-variable/noto-sans-sc/wght.css')
  localTexts.set(CACHED_KEY, '1')
}

/** Without one, all Chinese characters are drawn as the same empty box. */
function hasChineseFace(): boolean {
  return draw('骑') !== draw('车')
}

function draw(character: string): string | undefined {
  const canvas = Object.assign(document.createElement('canvas'), { width: SAMPLE_PX, height: SAMPLE_PX })
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) return undefined
  context.font = `${SAMPLE_PX}px sans-serif`
  context.fillText(character, 0, SAMPLE_PX)
  return context.getImageData(0, 0, SAMPLE_PX, SAMPLE_PX).data.join()
}
