import { asRecord, parseJson } from '@/kit/data'
import { localTexts } from '@/kit/storage/browserStorage'

/** Keeps a dark start from flashing light until `appearance` has loaded, which looks after the theme from then on. */
export function wearStoredTheme(): void {
  const { theme = 'system' } = asRecord(parseJson(localTexts.get('installation') ?? ''))
  const isDark = theme === 'system' ? matchMedia('(prefers-color-scheme: dark)').matches : theme === 'dark'
  document.documentElement.classList.toggle('theme_dark', isDark)
}
