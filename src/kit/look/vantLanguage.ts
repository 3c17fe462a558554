/*
 * Keeps Vant's built-in texts in the app's language: the effect runs on import and again when
 * isChinese changes.
 */
import { Locale } from 'vant/es/locale'
import english from 'vant/es/locale/lang/en-US'
import chinese from 'vant/es/locale/lang/zh-CN'
import { watchEffect } from 'vue'
import { getLanguage, isChinese } from '@/kit/text'

watchEffect(() => Locale.use(getLanguage(), isChinese.value ? chinese : english))
