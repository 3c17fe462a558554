import { defineTexts } from '@/kit/text'

export default defineTexts({
  'tag.question': ['问题', 'Question'],
  'tag.questionnaire': ['问卷', 'Survey'],
  'tag.activity': ['活动', 'Event'],
  'tag.pay': ['付费', 'Paid'],
  'tag.hot': ['热门', 'Hot'],
  'tag.essence': ['精华', 'Best'],
  'tag.audit': ['审核中', 'In review'],
  'tag.recommend': ['推荐', 'Picked'],
  'tag.new': ['新', 'New'],
  'tag.top': ['置顶', 'Pinned'],
  'tag.column': ['专栏', 'Column'],
  'tag.payToRead': ['付费查看全文', 'Pay to read on'],

  'status.questionOpen': ['问题待回答', 'Open question'],
  'status.questionSolved': ['问题已解决', 'Solved'],
  'status.questionnaireOpen': ['问卷进行中', 'Survey open'],
  'status.questionnaireOver': ['问卷已结束', 'Survey closed'],
  'status.enrolSoon': ['报名未开始', 'Sign-up opens soon'],
  'status.enrolOpen': ['报名进行中', 'Sign-up open'],
  'status.enrolOver': ['报名已截止', 'Sign-up closed'],
  'status.activitySoon': ['活动未开始', 'Not started'],
  'status.activityOpen': ['活动进行中', 'Under way'],
  'status.activityOver': ['活动已结束', 'Event over'],

  'picture.wait': ['请稍后', 'One moment'],

  'link.miniProgram': ['请在微信小程序中打开', 'Please open this in the WeChat mini program'],
  'link.outside': ['即将跳转到外部网站', 'You are about to leave the community'],
  'link.warning': ['安全性未知，是否继续\n{link}', 'We can’t vouch for this site. Go on?\n{link}'],
  'link.goOn': ['继续前往', 'Go on'],
})
