/*
 * Registers the Chinese and English texts of the member posts page on import.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'memberPosts.mine': ['我的发布', 'My posts'],
  'memberPosts.theirs': ['Ta的帖子', 'Posts'],
  'memberPosts.none': ['还没有发布相关内容', 'Nothing posted here yet'],
})
