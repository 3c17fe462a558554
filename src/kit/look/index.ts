import './base.css'
import { networkAtRest } from '@/kit/network'
import { localTexts } from '@/kit/storage/browserStorage'

const KNOWN = 'look:face'

/** What the first screen can do without comes right after it: text never waits for its face. */
async function loadTheRest(): Promise<void> {
  // The face is a megabyte: until the phone has it, the screen's own data go first.
  if (!localTexts.get(KNOWN)) await networkAtRest()
  await Promise.allSettled([
    import('@fontsource-variable/noto-sans-sc/wght.css').then(() => localTexts.set(KNOWN, '1')),
    import('@/kit/feedback/dialogs'),
    import('./vantLanguage'),
    // Vant listens to fingers only.
    'ontouchstart' in window || import('@vant/touch-emulator'),
  ])
}

requestAnimationFrame(() => setTimeout(loadTheRest))
