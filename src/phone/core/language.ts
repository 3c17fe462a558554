import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import { phoneStorage } from '@/kit/storage'
import { getLocale } from '@/kit/system'
import { type Language, setLanguage } from '@/kit/text'

function isChineseLocale(locale: string): boolean {
  return /^zh\b/i.test(locale)
}

/** The app speaks the phone's language: at its start, and again whenever the phone's locale was set. */
export function chooseLanguage(): void {
  const language: Language = isChineseLocale(getLocale()) ? 'zh-CN' : 'en-US'
  phoneStorage.set('CURRENT_LANG', language)
  setLanguage(language)
  dayjs.locale(language === 'zh-CN' ? 'zh-cn' : 'en')
}
