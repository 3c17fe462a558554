import { computed, ref, watch } from 'vue'
import { installation, type ThemeChoice } from './installation'

export type Theme = 'light' | 'dark'

const darkMode = matchMedia('(prefers-color-scheme: dark)')
const isDark = ref(darkMode.matches)
darkMode.addEventListener('change', () => (isDark.value = darkMode.matches))

/** A light-only document declares that in its head, so that it never flashes dark while it starts. */
const isAlwaysLight = document.querySelector<HTMLMetaElement>('meta[name=color-scheme]')?.content === 'light'

const theme = computed<Theme>(() => {
  if (isAlwaysLight) return 'light'
  if (installation.theme !== 'system') return installation.theme
  return isDark.value ? 'dark' : 'light'
})

export function getTheme(): Theme {
  return theme.value
}

export function onThemeChange(listener: (theme: Theme) => void): () => void {
  return watch(theme, listener, { flush: 'sync' })
}

export function getThemeChoice(): ThemeChoice {
  return installation.theme
}

/** "system" follows the phone. The choice is kept for the next start. */
export function setTheme(choice: ThemeChoice): void {
  installation.theme = choice
}

watch(theme, wear, { immediate: true, flush: 'sync' })

function wear(current: Theme): void {
  document.documentElement.classList.toggle('theme_dark', current === 'dark')
  // The next frame computes all styles anyway. Reading the page's colour now would do so once more.
  requestAnimationFrame(dyeBars)
}

/** The browser's own bars follow the page's colour. */
function dyeBars(): void {
  const { documentElement, head } = document
  const bars = head.querySelector<HTMLMetaElement>('meta[name=theme-color]') ?? document.createElement('meta')
  bars.name = 'theme-color'
  bars.content = getComputedStyle(documentElement).getPropertyValue('--page')
  head.append(bars)
}

/** Best effort: few browsers can lock the orientation, and some only in full screen. */
export function lockOrientation(orientation: 'portrait-primary' | 'landscape' | 'any'): void {
  screen.orientation?.lock?.(orientation).catch(() => {})
}

export function setFullScreen(on: boolean): void {
  if (on) document.documentElement.requestFullscreen?.().catch(() => {})
  else if (document.fullscreenElement) document.exitFullscreen().catch(() => {})
}
