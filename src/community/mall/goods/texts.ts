/*
 * Registers the wording of the goods pages as a side effect of being imported, and exports
 * nothing. In each pair the Chinese text comes first and the English second, so their order
 * matters. Placeholders such as `{count}` stand in both.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'browse.category': ['商品分类/{name}', 'Categories / {name}'],
  'browse.noCategories': ['暂无商品分类', 'No categories yet'],
  'browse.productCount': ['商品：{count}', 'Items: {count}'],
  'browse.listTitle': ['商品列表', 'Products'],
  'browse.keywordHint': ['输入关键词搜索', 'Search the shop'],
  'browse.nothingFound': ['没有搜到相关商品', 'No products found'],
  'browse.overall': ['综合', 'Top'],
  'browse.sales': ['销量', 'Sales'],
  'browse.new': ['新品', 'New'],
  'browse.newest': ['最新', 'Newest'],
  'browse.price': ['价格', 'Price'],
  'browse.recent': ['最近搜索', 'Recent searches'],
  'browse.clearRecent': ['清空最近搜索', 'Clear recent searches'],
  'browse.hot': ['最近热搜', 'Popular searches'],
  'browse.allKnowledge': ['全站学堂商品', 'All courses'],
  'browse.end': ['我也是有底线的~', "That's all"],
  'browse.toSchool': ['去学堂看看', 'Browse courses'],

  'picker.none': ['暂无商品', 'No products yet'],
})
