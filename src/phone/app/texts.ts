/*
 * Registers the tab labels, each in Chinese and then English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'tab.ride': ['爱车', 'My ride'],
  'tab.discover': ['发现', 'Discover'],
  'tab.service': ['服务', 'Service'],
  'tab.community': ['社区', 'Community'],
  'tab.me': ['我的', 'Me'],
})
