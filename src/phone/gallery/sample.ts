import { isChinese } from '@/kit/text'

/** A sample's words in both languages. */
export const say = (chinese: string, english: string): string => (isChinese.value ? chinese : english)
