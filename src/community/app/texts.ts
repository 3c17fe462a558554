import { defineTexts } from '@/kit/text'
import titles from './titles'

export default defineTexts({
  'launch.loginFailed': ['登录错误码：{reason}', "Couldn't log in: {reason}"],
  ...titles,
})
