/*
 * Importing this module is enough to register the wording of pages, since it exports nothing;
 * every key pairs its Chinese text with the English one, in that order.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'kit.pages.back': ['返回', 'Back'],
  'kit.pages.tabs': ['主导航', 'Main'],
  'kit.pages.share': ['分享', 'Share'],
  'kit.pages.more': ['更多', 'More'],
  'kit.pages.cart': ['购物车', 'Cart'],
  'kit.pages.home': ['首页', 'Home'],
  'kit.pages.search': ['搜索', 'Search'],
  'kit.pages.slow': ['请检查网络后重试。', 'Check your connection and try again.'],
  'kit.pages.unknown': ['页面不存在', 'Page not found'],
  'kit.pages.otherWay': ['页面不能这样打开', "This page can't be opened this way"],
  'kit.pages.noneBelow': ['没有上一页了', 'There is no page to go back to'],
  'kit.pages.stays': ['当前页面不能关闭', "This page can't be closed now"],
})
