/*
 * Registers the wording of the favourites and the history when imported, Chinese before English in
 * each pair. `useEditing` takes its failure text, `marks.deleteFailed`, from here.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'marks.edit': ['编辑', 'Edit'],
  'marks.done': ['完成', 'Done'],
  'marks.deleteFailed': ['删除失败', "Couldn't delete"],
  'marks.count': ['共{count}件商品', 'Items: {count}'],
  'marks.historyCount': [
    '共{count}件商品,最多保留2个月内的50条记录',
    'Items: {count}. We keep the last 50 for 2 months.',
  ],
  'marks.toShelf': ['加入书架', 'Add to library'],
  'marks.noFavourites': ['还没有收藏过商品', 'Nothing saved yet'],
  'marks.noHistory': ['还没有浏览记录', 'Nothing viewed yet'],
  'marks.gone': ['商品已下架', 'No longer on sale'],
})
