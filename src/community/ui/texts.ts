/*
 * Registers the interface texts that the community's components share, such as those for
 * following, sharing, posters, goods, permissions, verification codes and uploads. It exports
 * nothing: importing it runs `addTexts`, which has to happen before `t` is asked for one of these
 * keys. Each key maps to a pair, the text for Chinese first and the English one second, and the
 * order in the pair is what tells the languages apart. Other modules reach the texts by key alone,
 * so a key that is renamed here has to be renamed wherever it is used.
 */
import { addTexts } from '@/kit/text'

// Names in braces are filled in by the caller and must be the same in both languages: a `count` of
// 9 turns `upload.most` into "9 pictures at most". Some keys don't stand directly in a call of
// `t`: `knowledgeKinds` maps over a list with the `goods.` kinds, and `wordOr` is handed
// `word.board` and `word.moderator`, so look for the bare key before removing one. Some texts are
// halves of one sentence and have to be changed together, as `seller.agree` with
// `seller.agreement`, or `poster.scan` with `poster.look`. A `permission.` key ending in `.use`
// holds the explanation for the title before it.
addTexts({
  'author.anonymous': ['匿名', 'Anonymous'],
  'author.admin': ['管理员', 'Admin'],
  'author.anyCard': ['查看名片', 'Profile card'],
  'author.card': ['{name}的名片', "{name}'s profile card"],
  'input.stars': ['{n} 星', '{n}-star'],
  'row.picture': ['查看图片 {number}', 'View picture {number}'],
  'row.videoFailed': ['暂时无法播放这段视频', "This video can't be played right now"],
  'author.fans': ['粉丝:{count}', 'Followers: {count}'],
  'post.manage': ['更多', 'More'],

  'word.board': ['版块', 'board'],
  'word.pointsAmount': ['{count}{name}', '{count} {name}'],
  'word.moderator': ['版主', 'Moderator'],
  'follow.follow': ['关注', 'Follow'],
  'follow.following': ['已关注', 'Following'],
  'follow.mutual': ['互相关注', 'Friends'],
  'follow.join': ['加入', 'Join'],
  'follow.joined': ['已加入', 'Joined'],

  'tag.unknown': ['未知', 'Unknown'],

  'share.to': ['分享到', 'Share to'],
  'share.session': ['微信好友', 'WeChat'],
  'share.timeline': ['朋友圈', 'Moments'],
  'share.send': ['分享', 'Share'],
  'share.copy': ['复制链接', 'Copy link'],
  'share.poster': ['生成海报', 'Make a poster'],
  'share.report': ['举报', 'Report'],
  'share.block': ['拉黑', 'Block'],
  'share.edit': ['编辑', 'Edit'],
  'share.cancel': ['取消', 'Cancel'],
  'share.guide': ['点右上角的“···”，分享给好友或朋友圈', 'Tap “···” at the top right to share this page'],

  'poster.wait': ['请稍候..', 'Please wait...'],
  'poster.save': ['保存图片到手机', 'Save the picture'],
  'poster.saving': ['保存中', 'Saving'],
  'poster.saved': ['保存成功', 'Saved'],
  'poster.failed': ['海报生成失败，请重试', "Couldn't create the poster. Please try again."],
  'poster.threads': ['主题', 'Posts'],
  'poster.members': ['成员', 'Members'],
  'poster.essence': ['精华', 'Best'],
  'poster.scan': ['长按识别小程序码', 'Press and hold the code'],
  'poster.look': ['查看详情', 'to see more'],

  'guestBuy.warning': [
    '当前为游客账号，购买的内容仅绑定当前设备，更换设备或清除应用数据后都将丢失已购买的内容，建议立即登录。',
    "You aren't logged in. What you buy stays on this device, and you lose it if you switch devices or clear the app's data. We recommend logging in first.",
  ],
  'guestBuy.logIn': ['立即登录', 'Log in'],
  'guestBuy.pay': ['直接支付', 'Pay anyway'],

  'goods.column': ['专栏', 'Course'],
  'goods.article': ['图文', 'Article'],
  'goods.audio': ['音频', 'Audio'],
  'goods.video': ['视频', 'Video'],
  'goods.free': ['免费', 'Free'],
  'goods.sold': ['已售 {count}', '{count} sold'],
  'goods.readers': ['订阅 {count}', '{count} subscribed'],
  'goods.forMembers': ['会员专享', 'Members only'],
  'goods.memberPrice': ['会员价', 'Member price'],

  'message.title': ['消息标题', 'Message'],
  'message.content': ['消息内容', 'Tap to read it'],

  'confirm.title': ['提示', 'Notice'],
  'confirm.content': ['无限进步，让我们一起加油！', "There's always another road to ride."],
  'confirm.later': ['稍后再说', 'Later'],

  'audio.play': ['播放', 'Play'],
  'audio.pause': ['暂停', 'Pause'],
  'audio.position': ['进度', 'Position'],
  'audio.failed': ['暂时无法播放这段音频', "This can't be played right now"],

  'document.none': ['暂无数据', 'Nothing here yet'],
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
  'login.first': ['请先登录', 'Please log in first'],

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

  'avatar.change': ['更换头像', 'Change profile photo'],

  'region.title': ['所在地区', 'Region'],
  'emoji.delete': ['删除', 'Delete'],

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

  'code.get': ['获取验证码', 'Get code'],
  'code.seconds': ['{count}秒', '{count} s'],
  'code.againIn': ['{count}S后重新获取', 'New code in {count} s'],
  'code.digits': ['{count} 位数字', '{count} digits'],

  'upload.picture': ['图片 {number}', 'Picture {number}'],
  'upload.add': ['添加图片', 'Add a picture'],
  'upload.askRemove': ['确定要放弃这张图片吗？', 'Remove this picture?'],
  'upload.most': ['最多只能选择{count}张图片', '{count} pictures at most'],
  'upload.wait': ['请稍后..', 'Please wait...'],
  'upload.offline': ['网络链接错误', 'No connection'],
  'upload.unreadable': ['Interface returns error', 'The server returned an error'],
  'upload.retry': ['重新上传', 'Upload again'],
  'upload.unfinished': [
    '有图片上传失败，请重新上传或移除',
    "A picture couldn't be uploaded. Try it again or remove it.",
  ],
})
