import { addTexts } from '@/kit/text'
import titles from './titles'

addTexts({
  'launch.loginFailed': ['登录错误码：{reason}', "Couldn't log in: {reason}"],
  ...titles,
})
