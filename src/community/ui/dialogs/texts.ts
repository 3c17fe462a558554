/*
 * Adds the wording of the community dialogs to the shared text table as soon as the module is
 * imported, so an import for its side effect is enough. Each key holds a pair, Chinese first and
 * English second, and the order must be kept.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'confirm.content': ['无限进步，让我们一起加油！', "There's always another road to ride."],
  'confirm.later': ['稍后再说', 'Later'],

  'seller.title': ['成为推广员', 'Become a promoter'],
  'seller.note': ['分享好物给车友，成交后获得佣金', 'Share what you like and earn on each sale'],
  'seller.agree': ['我已阅读并同意', 'I agree to the'],
  'seller.agreement': ['《用户分销协议》', 'promoter agreement'],
  'seller.mustAgree': ['请阅读并同意协议', 'Please agree to the promoter agreement first'],
  'seller.apply': ['立即申请', 'Apply'],
  'seller.pending': ['申请审核中', 'Under review'],

  'promotionBan.reason': [
    '您的账号因违规或其他原因，已被禁用分销权限。',
    "You can't promote products: your account broke the rules or was restricted for another reason.",
  ],
  'promotionBan.contact': ['联系客服', 'Contact us'],

  'guide.followUsers': [
    '关注推荐用户，可以获得更好的社区体验哦',
    'Follow a few people to get more out of the community',
  ],
  'guide.addChannels': [
    '添加推荐频道，可以获得更好的社区体验哦',
    'Add a few channels to get more out of the community',
  ],
  'guide.keepChoosing': ['继续选择', 'Keep choosing'],
  'guide.enter': ['进入社区', 'Enter the community'],
  'guide.done': ['选好了', 'Done'],

  'permission.camera': ['使用相机', 'Camera'],
  'permission.camera.use': [
    '用来拍摄照片和视频，发到帖子、评论和私信里。',
    'To take photos and videos for your posts, comments and messages.',
  ],
  'permission.album': ['使用相册', 'Photos'],
  'permission.album.use': [
    '用来选择照片和视频，或把图片保存到手机。',
    'To choose photos and videos, or to keep pictures on your phone.',
  ],
  'permission.microphone': ['使用麦克风', 'Microphone'],
  'permission.microphone.use': [
    '用来录制语音，发到帖子和私信里。',
    'To record your voice for posts and messages.',
  ],
  'permission.goOn': ['继续', 'Continue'],
  'permission.refused': [
    '没有权限{title}，可以在手机设置里打开',
    "{title}: no access. You can allow it in your phone's settings.",
  ],
})
