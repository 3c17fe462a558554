import './base.css'
import { networkAtRest } from '@/kit/network'
import { loadTextFace } from './textFace'

/** Loads what the first screen doesn't need. */
async function loadTheRest(): Promise<void> {
  void loadTextFace().catch(() => {})
  await networkAtRest()
  await Promise.allSettled([
    import('@/kit/feedback/dialogs'),
    import('./vantLanguage'),
    // Vant handles touch events only, so a mouse needs the emulator.
    'ontouchstart' in window || import('@vant/touch-emulator'),
  ])
}

requestAnimationFrame(() => setTimeout(loadTheRest))
