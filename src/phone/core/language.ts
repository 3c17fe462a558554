import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import { phoneStorage } from '@/kit/storage'
import { getLocale } from '@/kit/system'
import { type Language, setLanguage } from '@/kit/text'

function isChineseLocale(locale: string): boolean {
  return /^zh\b/i.test(locale)
}

/** Sets the app's language from the phone's locale. Call it at launch and whenever the locale changes. */
export function chooseLanguage(): void {
  const language: Language = isChineseLocale(getLocale()) ? 'zh-CN' : 'en-US'
  phoneStorage.set('CURRENT_LANG', language)
  setLanguage(language)
  dayjs.locale(language === 'zh-CN' ? 'zh-cn' : 'en')
}
