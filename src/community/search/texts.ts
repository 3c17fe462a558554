/*
 * Registers the texts of the search pages as pairs, Chinese first and English second.
 * `search.inBoard` has a `{name}` placeholder in both languages, so a change to one wording must
 * keep it in the other.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'search.hint': ['请输入想要搜索的内容', 'Search the community'],
  'search.hot': ['热搜榜', 'Trending'],
  'search.all': ['综合', 'Top'],
  'search.posts': ['帖子', 'Posts'],
  'search.questions': ['问答', 'Q&A'],
  'search.boards': ['版块', 'Boards'],
  'search.members': ['用户', 'People'],
  'search.topics': ['话题', 'Topics'],
  'search.activities': ['活动', 'Events'],
  'search.goods': ['商品', 'Products'],
  'search.columns': ['专栏', 'Courses'],
  'search.more': ['更多', 'More'],
  'search.inBoard': ['“{name}”中的搜索结果', 'Results in {name}'],
  'search.nothing': ['没有找到相关内容', 'Nothing found'],
  'search.tryAnother': ['换个关键词试试', 'Try another word'],
})
