import { addTexts } from '@/kit/text'

addTexts({
  'shelf.columns': ['专栏', 'Columns'],
  'shelf.singles': ['单品', 'Singles'],
  'shelf.newest': ['最新订阅', 'Newest'],
  'shelf.lastRead': ['最近学习', 'Last read'],
  'shelf.empty': ['书架还是空的', 'Your shelf is empty'],
  'shelf.noneBought': ['没有购买过相关课程', 'No such courses bought'],
  'shelf.noneCollected': ['还没有收藏过相关课程', 'No such courses saved'],
  'shelf.manage': ['管理', 'Manage'],
  'shelf.done': ['完成', 'Done'],
  'shelf.all': ['全选', 'All'],
  'shelf.remove': ['取消收藏', 'Remove'],
  'shelf.removed': ['取消收藏成功', 'Removed'],
})
