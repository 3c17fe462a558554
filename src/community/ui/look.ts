import './theme.css'

/** Lets the first screen's data load first. */
const ICON_LOAD_DELAY_MS = 800

let sheet: Promise<unknown> | undefined

/** Loads the icon classes and their fonts. */
export function loadIcons(): void {
  sheet ??= import('icon-fonts.css').catch(() => (sheet = undefined))
}

setTimeout(loadIcons, ICON_LOAD_DELAY_MS)
