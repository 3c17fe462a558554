/*
 * Registers the Chinese and English wording of the login pages as soon as it is imported, for `t`
 * to look up by key.
 */
import { addTexts } from '@/kit/text'

// Placeholders such as `{account}` must be the same in both languages. The spaces at the edges of
// the English agreement texts join them to the names beside them.
addTexts({
  'session.expired': ['登录态过期，请重新登录', 'Your login has expired. Please log in again.'],
  'session.missing': ['请先登录~', 'Please log in first'],

  'account.badPhone': ['请输入正确格式的手机号', 'Enter a valid phone number'],
  'account.badEmail': ['请输入正确格式的邮箱', 'Enter a valid email address'],

  'code.again': ['重新获取验证码', 'Send a new code'],
  'code.sentBySms': ['短信已发送至 +86 {account}', 'We texted a code to +86 {account}'],
  'code.sentByEmail': ['邮件已发送至 {account}', 'We emailed a code to {account}'],

  'captcha.hint': ['向右滑动滑块填充拼图', 'Slide to complete the picture'],
  'captcha.hole': ['拼图缺口', 'The gap in the picture'],

  'agreement.read': ['已阅读并同意', 'I agree to the '],
  'agreement.ask': ['请先确认已经阅读并同意用户协议相关内容：', 'To continue, agree to the '],
  'agreement.agree': ['同意并继续', 'Agree and continue'],
  'agreement.and': ['和', ' and the '],
  'agreement.name': ['《{name}》', '{name}'],
  'agreement.agreement': ['用户注册协议', 'User agreement'],
  'agreement.privacy': ['隐私协议', 'Privacy policy'],
})
