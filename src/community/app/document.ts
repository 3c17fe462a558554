/*
 * Sets up what belongs to the whole document and not to one page: language, icon, colour filter
 * and fonts. The functions don't depend on each other. Language and icon prefer a value from
 * `documentTexts` and fall back to a default.
 */
import { watchEffect } from 'vue'
import { documentTexts, webStorage } from '@/kit/storage'
import { getLocale } from '@/kit/system'
import { type Language, setLanguage } from '@/kit/text'
import { getStaticFilePath } from '@/community/core/appConfig'
import { useShell } from './store'

/** The phone app's language, or the browser's. */
export function chooseLanguage(): void {
  const locale = documentTexts.get('APP_LANG') || getLocale()
  // "zh", "zh-TW" and "ZH-cn" all give "zh-CN"; every other locale, such as "fr", gives "en-US".
  const language: Language = /^zh\b/i.test(locale) ? 'zh-CN' : 'en-US'
  webStorage.set('CURRENT_LANG', language)
  setLanguage(language)
}

export function showPageIcon(): void {
  // An existing icon link is reused, and `append` below then moves it instead of adding a second
  // one.
  const icon = document.querySelector<HTMLLinkElement>('link[rel*=icon]') ?? document.createElement('link')
  icon.type = 'image/x-icon'
  icon.rel = 'shortcut icon'
  icon.sizes.value = '32x32'
  icon.href = documentTexts.get('custom_logo') ?? './static/h5/favicon.ico'
  document.head.append(icon)
}

export function applyDocumentFilter(): void {
  const shell = useShell()
  // Runs again whenever the shell's filter changes. The empty string takes the inline style away.
  watchEffect(() => (document.documentElement.style.filter = shell.filterGrayscale.filter ?? ''))
}

const faces = {
  PuHui: 'AlibabaPuHuiTi_2_55_Regular.woff2',
  PuHui75: 'AlibabaPuHuiTi_2_75_SemiBold.woff2',
  PuHuiNum75: 'subset-AlibabaPuHuiTi_2_75_SemiBold.woff2',
  PuHuiNum95: 'subset-AlibabaPuHuiTi_2_95_ExtraBold.woff2',
  YouSheBiaoTiHeiWf: 'YouSheBiaoTiHei.woff2',
  ysbicon: 'YouSheBiaoTiHei-2.ttf',
}

/** Registers the fonts. The browser downloads each on first use and shows a fallback until then. */
export function loadFontFace(): void {
  for (const [family, file] of Object.entries(faces)) {
    document.fonts.add(new FontFace(family, `url(${getStaticFilePath(file)})`, { display: 'swap' }))
  }
}
