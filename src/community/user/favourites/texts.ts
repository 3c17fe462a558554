/*
 * Registers the Chinese and English texts for saved products and saved courses as a side effect of
 * being imported.
 */
import { addTexts } from '@/kit/text'

// The pairs put Chinese first. "{count}" is replaced by the number handed to t(), so a count of 1
// in favourites.kept reads "1 couldn't be removed. Please try again."
addTexts({
  'favourites.title': ['我的收藏', 'Saved'],
  'favourites.none': ['没有收藏相关的内容', 'Nothing saved here yet'],
  'favourites.done': ['完成', 'Done'],
  'favourites.all': ['全选', 'Select all'],

  'favourites.goods': ['商品', 'Products'],
  'favourites.goodsCount': ['共{count}件商品', 'Items: {count}'],
  'favourites.edit': ['编辑', 'Edit'],
  'favourites.delete': ['删除', 'Delete'],
  'favourites.deleteFailed': ['删除失败', "Couldn't delete"],
  'favourites.toCart': ['加入购物车', 'Add to cart'],
  'favourites.toShelf': ['加入书架', 'Add to library'],

  'favourites.book': ['学堂', 'Academy'],
  'favourites.columns': ['专栏', 'Courses'],
  'favourites.singles': ['单品', 'Single lessons'],
  'favourites.manage': ['管理', 'Manage'],
  'favourites.noCourses': ['还没有收藏过相关课程', 'No courses saved yet'],
  'favourites.bought': ['已购', 'Bought'],
  'favourites.remove': ['取消收藏', 'Remove'],
  'favourites.removed': ['取消收藏成功', 'Removed'],
  'favourites.kept': ['{count}项未能取消收藏，请重试', "{count} couldn't be removed. Please try again."],
})
