/*
 * Adds the wording for sharing to the app's texts as soon as it is imported; it exports nothing.
 */
import { addTexts } from '@/kit/text'

// Each pair holds the Chinese wording first and the English second, so the order inside a pair
// decides the language.
addTexts({
  'device.share.session': ['发送给朋友', 'Send to a friend'],
  'device.share.timeline': ['发表到朋友圈', 'Post to Moments'],
  'device.share.favorite': ['收藏', 'Add to favorites'],
  'device.share.post': ['分享', 'Share'],
  'device.share.program': ['小程序', 'Mini program'],
  'device.share.copy': ['复制', 'Copy'],
  'device.share.save': ['保存图片', 'Save the picture'],
  'device.share.to.session': ['微信好友', 'WeChat'],
  'device.share.to.timeline': ['微信朋友圈', 'Moments'],
  'device.share.to.favorite': ['微信收藏', 'Favorites'],
  'device.share.to.weibo': ['微博', 'Weibo'],
  'device.share.to.qq': ['QQ', 'QQ'],
  'device.share.to.copy': ['复制', 'Copy'],
  'device.share.to.save': ['保存到相册', 'Save'],
  'device.share.to.system': ['更多', 'More'],
})
