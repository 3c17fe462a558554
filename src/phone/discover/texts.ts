/*
 * Registers the discover texts as pairs, Chinese first; a placeholder must be spelled alike in
 * both languages.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'discover.spokesman': ['驰友（{name}）官方发言人', 'Chiyou ({name}) official'],
  'discover.slide': ['{title} 第 {number} 张', '{title}, picture {number}'],
  'discover.none': ['这里还没有文章', 'No articles here yet'],
  'discover.missing': ['请返回后重新打开这篇文章', 'Go back and open the article again'],
  'discover.cancelShare': ['取消分享', 'Cancel'],
})
