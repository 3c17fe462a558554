/*
 * Registers the texts of a member's card on import, each as a Chinese and an English one under its
 * key.
 */
import { addTexts } from '@/kit/text'

// `contentOf` picks between `ucard.shareMine` and `ucard.shareTheirs` but fills both with the same
// `site` and `name`, so neither can use another placeholder. `ucard.aboutMe` and `ucard.aboutThem`
// differ in Chinese only.
addTexts({
  'ucard.aboutMe': ['关于我', 'About'],
  'ucard.aboutThem': ['关于Ta', 'About'],
  'ucard.more': ['更多', 'More'],
  'ucard.region': ['IP: {region}', 'IP: {region}'],
  'ucard.visits': ['等{count}人来过', 'Visitors: {count}'],
  'ucard.noVisits': ['还没有人来过～', 'No visitors yet'],
  'ucard.certified': ['认证:{titles}', 'Verified: {titles}'],
  'ucard.edit': ['编辑资料', 'Edit profile'],
  'ucard.chat': ['私信', 'Message'],
  'ucard.askBlock': [
    '拉黑“{name}”后，你不会再收到对方的消息和提醒',
    "You won't get any more messages or notifications from {name}",
  ],
  'ucard.blocked': ['已加入黑名单', 'Blocked'],
  'ucard.noPosts': ['暂无内容', 'Nothing here yet'],
  'ucard.profile': ['个人资料', 'Profile'],
  'ucard.myPhotos': ['我的照片', 'My photos'],
  'ucard.theirPhotos': ['Ta的照片', 'Photos'],
  'ucard.noPhotos': ['还没有放置展示照片', 'No photos yet'],
  'ucard.shareMine': [
    '你好！我是来自{site}的{name}，请多多指教~',
    "Hi, I'm {name} from {site}. Nice to meet you.",
  ],
  'ucard.shareTheirs': [
    '给你介绍一个新朋友~来自{site}的{name}，赶紧认识一下Ta吧~',
    'Meet {name} from {site}.',
  ],
})
