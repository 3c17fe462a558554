/*
 * Registers the bookshelf's texts, Chinese before English, as an effect of being imported.
 */
import { addTexts } from '@/kit/text'

// The order within a pair matters: swapped entries would show each language to readers of the
// other.
addTexts({
  'shelf.columns': ['专栏', 'Courses'],
  'shelf.singles': ['单品', 'Single lessons'],
  'shelf.newest': ['最新订阅', 'Newest'],
  'shelf.lastRead': ['最近学习', 'Last read'],
  'shelf.empty': ['书架还是空的', 'Your library is empty'],
  'shelf.noneBought': ['没有购买过相关课程', 'No purchased courses found'],
  'shelf.noneCollected': ['还没有收藏过相关课程', 'No saved courses found'],
  'shelf.manage': ['管理', 'Manage'],
  'shelf.done': ['完成', 'Done'],
  'shelf.all': ['全选', 'All'],
  'shelf.remove': ['取消收藏', 'Remove'],
  'shelf.removed': ['取消收藏成功', 'Removed'],
})
