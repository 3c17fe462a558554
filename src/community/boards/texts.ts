import { addTexts } from '@/kit/text'

addTexts({
  'board.threads': ['主题：{count}', 'Posts: {count}'],
  'board.posts': ['帖子：{count}', 'Posts: {count}'],
  'board.contents': ['内容：{count}', 'Posts: {count}'],
  'board.allActivities': ['全部活动', 'All events'],
  'board.members': ['成员：{count}', 'Members: {count}'],
  'board.online': ['线上活动', 'Online'],
})
