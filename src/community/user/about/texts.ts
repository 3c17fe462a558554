/*
 * Registers the texts of the about page on import, each as a Chinese and an English one under its
 * key.
 */
import { addTexts } from '@/kit/text'

// In English `about.scanOrCall` and `about.toReachUs` read as one sentence, so change them
// together. The title marks in `about.document` belong to Chinese only.
addTexts({
  'about.title': ['关于我们', 'About us'],
  'about.version': ['Version {version}', 'Version {version}'],
  'about.business': ['商务合作', 'Business'],
  'about.feedback': ['意见反馈', 'Feedback'],
  'about.document': ['《{name}》', '{name}'],
  'about.agreement': ['用户注册协议', 'User agreement'],
  'about.privacy': ['隐私协议', 'Privacy policy'],
  'about.licences': ['证件信息', 'Licenses'],
  'about.licence': ['证照 {number}', 'License {number}'],

  'about.scanOrCall': ['扫一扫二维码或拨打', 'Scan the code or call'],
  'about.toReachUs': ['联系客服', 'to reach us'],
  'about.code': ['客服二维码', 'Customer service QR code'],
  'about.holdCode': ['长按识别图中二维码，添加好友即可', 'Press and hold the QR code to add us'],

  'about.download': ['立即下载', 'Get the app'],
  'about.useBrowser': [
    '请通过右上角在浏览器中打开',
    'Please open this page in a browser, from the menu at the top right',
  ],
})
