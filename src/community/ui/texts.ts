import { defineTexts } from '@/kit/text'

export default defineTexts({
  'author.anonymous': ['匿名', 'anonymous'],
  'author.card': ['{name}的名片', 'Card of {name}'],
  'post.manage': ['更多', 'More'],

  'follow.follow': ['关注', 'Follow'],
  'follow.following': ['已关注', 'Following'],
  'follow.mutual': ['互相关注', 'Friends'],
  'follow.join': ['加入', 'Join'],
  'follow.joined': ['已加入', 'Joined'],

  'tag.unknown': ['未知', 'Unknown'],

  'share.session': ['微信好友', 'WeChat'],
  'share.timeline': ['朋友圈', 'Moments'],
  'share.copy': ['复制链接', 'Copy link'],
  'share.poster': ['生成海报', 'Make a poster'],
  'share.report': ['举报', 'Report'],
  'share.edit': ['编辑', 'Edit'],
  'share.cancel': ['取消', 'Cancel'],
  'share.guide': ['点右上角的“···”，分享给好友或朋友圈', 'Tap “···” at the top right to share this page'],

  'poster.wait': ['请稍候..', 'One moment..'],
  'poster.save': ['保存图片到手机', 'Save the picture'],
  'poster.saving': ['保存中', 'Saving'],
  'poster.saved': ['保存成功', 'Saved'],
  'poster.failed': ['海报生成失败，请重试', "Couldn't draw the poster. Please try again"],
  'poster.threads': ['主题', 'Topics'],
  'poster.members': ['成员', 'Members'],
  'poster.essence': ['精华', 'Best'],
  'poster.scan': ['长按识别小程序码', 'Press and hold the code'],
  'poster.look': ['查看详情', 'to see more'],

  'code.digits': ['{count} 位数字', '{count} digits'],

  'upload.picture': ['图片 {number}', 'Picture {number}'],
  'upload.add': ['添加图片', 'Add a picture'],
  'upload.askRemove': ['确定要放弃这张图片吗？', 'Remove this picture?'],
  'upload.most': ['最多只能选择{count}张图片', '{count} pictures at most'],
  'upload.wait': ['请稍后..', 'One moment..'],
  'upload.offline': ['网络链接错误', 'The connection failed'],
  'upload.unreadable': ['Interface returns error', 'Interface returns error'],
  'upload.retry': ['重新上传', 'Send again'],
})
