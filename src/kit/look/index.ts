import './base.css'
import { networkAtRest } from '@/kit/network'
import { localTexts } from '@/kit/storage/browserStorage'

const KNOWN = 'look:face'

/** Loads what the first screen doesn't need; text never waits for its font. */
async function loadTheRest(): Promise<void> {
  // The font is a megabyte: unless it is cached, the page's own requests go first.
  if (!localTexts.get(KNOWN)) await networkAtRest()
  await Promise.allSettled([
    import('@fontsource-variable/noto-sans-sc/wght.css').then(() => localTexts.set(KNOWN, '1')),
    import('@/kit/feedback/dialogs'),
    import('./vantLanguage'),
    // Vant handles touch events only, so a mouse needs the emulator.
    'ontouchstart' in window || import('@vant/touch-emulator'),
  ])
}

requestAnimationFrame(() => setTimeout(loadTheRest))
