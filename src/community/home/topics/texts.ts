/*
 * Registers the labels for topics, Chinese before English, on import.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'home.topics.all': ['全部话题', 'All topics'],
  'home.topics.mine': ['我的话题', 'My topics'],
})
