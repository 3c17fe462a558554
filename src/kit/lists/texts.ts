/*
 * Importing this registers the list texts under their kit.lists keys, each as a pair of Chinese,
 * then English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'kit.lists.more': ['加载更多...', 'Load more'],
  'kit.lists.loading': ['正在加载..', 'Loading...'],
  'kit.lists.end': ['没有更多了', "That's all"],
  'kit.lists.empty': ['暂无数据', 'Nothing here yet'],
  'kit.lists.refreshed': ['刷新成功', 'Refreshed'],
  'kit.lists.failed': ['加载失败，点此重试', "Couldn't load. Try again"],
})
