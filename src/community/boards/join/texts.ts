import { addTexts } from '@/kit/text'

addTexts({
  'join.title': ['加入申请', 'Apply to join'],
  'join.restricted': ['该版块为受限版块', 'This board is for members only.'],
  'join.membersOnly': ['您需要加入才能浏览哦！', 'Join to read its posts.'],
  'join.reason': ['申请理由', 'Why would you like to join?'],
  'join.later': ['暂不加入', 'Not now'],
  'join.apply': ['申请加入', 'Apply'],
  'join.askLeave': ['确定要退出该{board}吗？', 'Leave this {board}?'],
  'join.left': ['已取消加入', 'You have left'],
  'join.pay': ['付费', 'Pay'],
})
