/*
 * Registers the words that several parts of the community share: tags, states of posts, times,
 * failures, audits, bills, payments, shares and links. Each key has a pair, Chinese first and
 * English second, and its prefix groups it by where it belongs. The module exports nothing and
 * works by its side effect, so its keys are known only once something has imported it.
 */
import { addTexts } from '@/kit/text'

// Names in braces, such as {reason} and {link}, are places for values, so both languages of a pair
// must keep the same ones. The `time` entries are patterns rather than finished words: five past
// two in the afternoon reads "下午2:05" in Chinese and "2:05 PM" in English, which is why morning
// and afternoon differ only in Chinese. Square brackets keep letters such as the "Y" of
// "Yesterday" from being read as part of the pattern. The endings of `bill` and `payment` keys are
// the codes that `paymentPlugin.ts` also uses, such as 4 for a top-up or "yue" for the balance, so
// renaming one breaks a lookup built from a code.
addTexts({
  'tag.question': ['问题', 'Question'],
  'tag.questionnaire': ['问卷', 'Survey'],
  'tag.activity': ['活动', 'Event'],
  'tag.pay': ['付费', 'Paid'],
  'tag.hot': ['热门', 'Hot'],
  'tag.essence': ['精华', 'Best'],
  'tag.audit': ['审核中', 'In review'],
  'tag.recommend': ['推荐', 'Featured'],
  'tag.new': ['新', 'New'],
  'tag.top': ['置顶', 'Pinned'],
  'tag.column': ['专栏', 'Course'],
  'tag.payToRead': ['付费查看全文', 'Pay to read more'],

  'status.questionOpen': ['问题待回答', 'Open question'],
  'status.questionSolved': ['问题已解决', 'Solved'],
  'status.questionnaireOpen': ['问卷进行中', 'Survey open'],
  'status.questionnaireOver': ['问卷已结束', 'Survey closed'],
  'status.enrolSoon': ['报名未开始', 'Sign-up opens soon'],
  'status.enrolOpen': ['报名进行中', 'Sign-up open'],
  'status.enrolOver': ['报名已截止', 'Sign-up closed'],
  'status.activitySoon': ['活动未开始', 'Not started'],
  'status.activityOpen': ['活动进行中', 'On now'],
  'status.activityOver': ['活动已结束', 'Event ended'],

  'time.morning': ['上午h:mm', 'h:mm A'],
  'time.afternoon': ['下午h:mm', 'h:mm A'],
  'time.yesterday': ['昨天 H:mm', '[Yesterday] h:mm A'],
  'time.dayBefore': ['前天 H:mm', '[2 days ago,] h:mm A'],
  'time.date': ['YYYY年M月D日', 'MMM D, YYYY'],

  'picture.wait': ['请稍后', 'Please wait'],
  'picture.unreadable': ['图片读取失败', "Couldn't read the picture"],
  'picture.hold': ['长按保存图片', 'Press and hold the picture to save it'],
  'picture.notChosen': ['选择图片失败', "Couldn't choose a picture"],

  'failure.logIn': ['去登录', 'Log in'],
  'failure.network': ['网络繁忙', 'The network is busy. Please try again.'],
  'failure.phone': ['操作失败', "That didn't work"],
  'failure.weixin': ['获取微信配置失败', "Couldn't connect to WeChat"],
  'failure.dingTalk': ['钉钉授权失败', "Couldn't verify you with DingTalk"],
  'failure.payment': ['支付失败', 'Payment failed'],

  'audit.title': ['内容违规', 'Against the rules'],
  'audit.refused': [
    '您提交的内容违规，请修改后提交\n原因：{reason}',
    'This breaks the rules. Please change it and submit it again.\nReason: {reason}',
  ],
  'audit.understood': ['好的', 'OK'],
  'audit.offer': [
    '检测到您提交的内容违规，请修改后发布，仍要发布可申请人工审核\n违规详情：{reason}',
    'This may break the rules. Change it, or ask for a manual review.\nDetails: {reason}',
  ],
  'audit.askReview': ['申请人工审核', 'Request a review'],

  'bill.1': ['社区消费', 'Spending'],
  'bill.2': ['社区收入', 'Earnings'],
  'bill.3': ['商城消费', 'Shop orders'],
  'bill.4': ['钱包充值', 'Top-up'],
  'bill.5': ['钱包提现', 'Withdrawal'],
  'bill.6': ['退款', 'Refund'],
  'bill.7': ['充值会员', 'Membership'],
  'bill.other': ['类型', 'Other'],

  'payment.wechat': ['微信', 'WeChat'],
  'payment.alipay': ['支付宝', 'Alipay'],
  'payment.yue': ['余额', 'Balance'],
  'payment.virtual': ['代币', 'Tokens'],
  'payment.apple_iap': ['苹果内购', 'Apple in-app purchase'],
  'payment.with.wechat': ['微信支付', 'WeChat Pay'],
  'payment.with.alipay': ['支付宝支付', 'Alipay'],
  'payment.with.yue': ['余额支付', 'Wallet balance'],
  'payment.with.virtual': ['代币支付', 'Tokens'],

  'payment.earlier.paid': [
    '上次提交的订单已支付，如需再次购买请重新提交',
    'Your last order is already paid. To buy again, please order once more.',
  ],
  'payment.earlier.closed': [
    '上次提交的订单已关闭，请重新提交',
    'Your last order was closed. Please order again.',
  ],
  'payment.earlier.payout': [
    '上次的提现已提交，未重复扣款',
    'Your last withdrawal went through. Nothing was taken twice.',
  ],

  'share.button': ['分享', 'Share'],
  'share.copied': ['复制成功', 'Copied'],

  'place.maintenance': [
    '系统功能正在维护中，请稍后使用，给您带来不便敬请谅解。',
    'This feature is under maintenance. Please come back later. Sorry for the inconvenience.',
  ],
  'place.noBoard': ['请前往后台配置对应的版块ID~', 'No board is set for this entry yet'],
  'place.planned': ['暂未配置', 'Not set up yet'],

  'link.miniProgram': ['请在微信小程序中打开', 'Please open this in the WeChat mini program'],
  'link.outside': ['即将跳转到外部网站', 'You are about to leave the community'],
  'link.warning': ['安全性未知，是否继续\n{link}', "We can't vouch for this site. Continue?\n{link}"],
  'link.goOn': ['继续前往', 'Continue'],
})
