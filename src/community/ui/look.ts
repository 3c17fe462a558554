import { networkAtRest } from '@/kit/network'
import './theme.css'

let sheet: Promise<unknown> | undefined

/** Loads the icon classes and their fonts. */
export function loadIcons(): void {
  sheet ??= import('icon-fonts.css').catch(() => (sheet = undefined))
}

// New fonts make the browser lay out all text again, which shouldn't delay the first screen.
setTimeout(() => void networkAtRest().then(loadIcons))
