/*
 * Registers the texts of the member card and the names of the post tabs on import.
 */
import { addTexts } from '@/kit/text'

// The tab keys are built as user.tab. plus the kind, so their endings must equal the entries of
// POST_KINDS in posts/tabs.ts.
addTexts({
  'user.posts': ['发布', 'Posts'],
  'user.follows': ['关注', 'Following'],
  'user.fans': ['粉丝', 'Followers'],
  'user.noSignature': ['这个家伙有点懒，还没有个性签名', 'No bio yet'],
  'user.school': ['学校', 'School'],
  'user.unit': ['工作单位', 'Workplace'],
  'user.photo': ['照片 {number}', 'Photo {number}'],

  'user.tab.all': ['全部', 'All'],
  'user.tab.post': ['帖子', 'Posts'],
  'user.tab.weibo': ['动态', 'Moments'],
  'user.tab.video': ['视频', 'Videos'],
  'user.tab.news': ['资讯', 'News'],
  'user.tab.question': ['问卷', 'Surveys'],
  'user.tab.answer': ['问题', 'Questions'],
})
