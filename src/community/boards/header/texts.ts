/*
 * Registers the board header's labels, Chinese first and English second.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'board.contents': ['内容：{count}', 'Posts: {count}'],
  'board.members': ['成员：{count}', 'Members: {count}'],
  'board.online': ['线上活动', 'Online'],
})
