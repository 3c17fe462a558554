/*
 * Registers the community event label in Chinese and English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'popups.activity': ['社区活动', 'Community event'],
})
