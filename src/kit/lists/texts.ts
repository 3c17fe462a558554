import { addTexts } from '@/kit/text'

addTexts({
  'kit.lists.0': ['加载更多...', 'Load more'],
  'kit.lists.1': ['正在加载..', 'Loading...'],
  'kit.lists.2': ['没有更多了', "That's all"],
  'kit.lists.3': ['暂无数据', 'Nothing here yet'],
  'kit.lists.refreshed': ['刷新成功', 'Refreshed'],
  'kit.lists.failed': ['加载失败，点此重试', "Couldn't load. Try again"],
})
