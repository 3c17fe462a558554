import './base.css'
import { loadAhead } from '@/kit/loadAhead'
import { retryLostStyles } from './lostStyles'
import { loadTextFace } from './textFace'

/** Loads what the first screen doesn't need. */
function loadTheRest(): void {
  void loadTextFace().catch(() => {})
  void loadAhead(() => import('@/kit/feedback/dialogs'))
  void loadAhead(() => import('./vantLanguage'))
  // Vant handles touch events only, so a mouse needs the emulator.
  if (!('ontouchstart' in window)) void loadAhead(() => import('@vant/touch-emulator'))
}

retryLostStyles()
requestAnimationFrame(() => setTimeout(loadTheRest))
