import { defineTexts } from '@/kit/text'

export default defineTexts({
  'account.slogan': ['去有风的地方', 'Where the wind is'],
  'account.checkNetwork': [
    '没有连上服务器。请检查网络，然后再登录一次。',
    "The server couldn't be reached. Check your connection and log in again.",
  ],
  'account.checkPassword': [
    '请核对账号和密码。忘记密码时，可以改用验证码登录。',
    'Check your account and password. If you forgot it, log in with a code.',
  ],
  'account.checkCode': [
    '请核对验证码。过期的验证码可以重新发送。',
    'Check the code. If it has expired, have a new one sent.',
  ],
  'account.code': ['请输入验证码', 'Code'],
  'account.account': ['手机号或邮箱', 'Phone number or email'],
  'account.chooseEnvironment': ['请选择环境', 'Choose the environment'],

  'account.logIn': ['登录后查看你的骑行生活', 'Log in to see your rides'],
  'account.points': ['积分：{count}', 'Points: {count}'],
  'account.publishCount': ['发布', 'Posts'],
  'account.follows': ['关注', 'Following'],
  'account.fans': ['粉丝', 'Followers'],
  'account.collect': ['收藏', 'Saved'],
  'account.dashCam': ['行车记录仪', 'Dash cam'],
})
