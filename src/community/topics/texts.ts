/*
 * Registers pairs of texts, Chinese first and English second, as a side effect of being imported.
 * Names in braces, such as `{count}`, mark the places for values.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'topics.views': ['阅读：{count}', 'Views: {count}'],
  'topics.posts': ['讨论：{count}', 'Posts: {count}'],
  'topics.followers': ['关注：{count}', 'Followers: {count}'],
  'topics.starter': ['发起人：{name}', 'Started by {name}'],
  'topics.hot': ['热门', 'Popular'],
  'topics.new': ['最新', 'Newest'],
  'topics.followed': ['我关注的', 'Following'],
  'topics.started': ['我发布的', 'Started'],
  'topics.classes': ['话题分类', 'Topics'],
  'topics.class': ['话题分类/{name}', 'Topics / {name}'],
  'topics.none': ['暂无数据', 'Nothing here yet'],
  'topics.browse': ['去看看话题', 'Browse topics'],
})
