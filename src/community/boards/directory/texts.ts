/*
 * Registers the wording of the board directory when imported, Chinese first and English second.
 * The English plurals add an "s" right after the placeholder, so what is filled in for it must be
 * a singular noun.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'directory.official': ['官方{board}', 'Our {board}s'],
  'directory.user': ['用户{board}', 'User {board}s'],
  'directory.all': ['全部{board}', 'All {board}s'],
  'directory.hot': ['热门{board}', 'Popular {board}s'],
  'directory.recommended': ['推荐', 'For you'],
  'directory.create': ['创建', 'New'],
  'directory.none': ['暂无{board}', 'No {board}s yet'],
  'directory.none.user': ['暂无用户{board}', 'Nobody has started a {board} yet'],
  'directory.none.official': ['暂无公开{board}', 'No public {board}s yet'],
  'directory.noResults': ['没有搜索到符合条件的圈子', 'Nothing matches your search'],
  'directory.followers': ['关注：{count}', 'Followers: {count}'],
})
