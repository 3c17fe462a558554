/*
 * Registers the ranking's texts, each in Chinese and then English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'rank.more': ['查看更多', 'See more'],
  'rank.reads': ['{count} 阅读', 'Views: {count}'],
})
