/*
 * Checks that the phone's locale sets the stored language, the texts and the day names together,
 * with English for whatever isn't Chinese.
 */
import { expect, it, vi } from 'vitest'
import { phoneStorage } from '@/kit/storage'
import { getLocale } from '@/kit/system'
import { t } from '@/kit/text'
import { getDateByTimeStamp } from './dates'
import { chooseLanguage } from './language'
import './texts'

vi.mock('@/kit/system')

it.each([
  ['zh-CN', 'zh-CN', '03月01日 星期五'],
  ['zh-Hant', 'zh-CN', '03月01日 星期五'],
  ['en', 'en-US', 'Friday, Mar 1'],
  ['ja', 'en-US', 'Friday, Mar 1'],
])('speaks to a phone set to %s in %s', (locale, language, day) => {
  vi.mocked(getLocale).mockReturnValue(locale)
  chooseLanguage()
  expect(phoneStorage.get('CURRENT_LANG')).toBe(language)
  // The pattern is itself a translated text, so both it and dayjs must have switched.
  expect(getDateByTimeStamp('2024-03-01', t('app.courseList.text.mdd'))).toBe(day)
})
