import { addTexts } from '@/kit/text'

addTexts({
  'home.welcome': ['欢迎回来', 'Welcome back'],
  'home.guest': ['欢迎来到车友社区', 'Welcome to the community'],
  'home.logIn': ['登录', 'Log in'],
  'home.boards': ['社区', 'Boards'],
  'home.boardsNote': ['路线、改装、保养，车友们都在聊', 'Routes, mods and care'],
  'home.mall': ['商城', 'Mall'],
  'home.mallNote': ['头盔、骑行服和原厂配件', 'Helmets, gear and parts'],
  'home.school': ['学堂', 'School'],
  'home.schoolNote': ['跟着老车手学骑行', 'Learn from experienced riders'],
  'home.messages': ['消息', 'Messages'],
  'home.messagesNote': ['评论、点赞和通知', 'Comments, likes and notices'],
  'home.me': ['我的', 'Me'],
  'home.meNote': ['发布、收藏和积分', 'Posts, favorites and points'],
})
