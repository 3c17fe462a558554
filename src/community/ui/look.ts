import './theme.css'

/** The first screen's own data go first. */
const HEAD_START = 800

let sheet: Promise<unknown> | undefined

/** The icon classes and their fonts. */
export function loadIcons(): void {
  sheet ??= import('icon-fonts.css').catch(() => (sheet = undefined))
}

setTimeout(loadIcons, HEAD_START)
