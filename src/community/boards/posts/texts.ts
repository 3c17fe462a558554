import { addTexts } from '@/kit/text'

addTexts({
  'boardPosts.noRight': [
    '抱歉，您暂无权限访问版块，请加入后访问。',
    'Sorry, only members can visit this board.',
  ],
  'boardPosts.notice': ['公告', 'Notice'],
  'boardPosts.sort': ['排序：{order}', 'Sort: {order}'],
  'boardPosts.reply_time': ['回复时间', 'Latest reply'],
  'boardPosts.create_time': ['发布时间', 'Latest post'],
  'boardPosts.empty': ['还没有内容', 'No posts yet'],
  'boardPosts.publishNow': ['立即发布', 'Post now'],
})
