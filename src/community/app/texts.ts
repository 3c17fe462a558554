/*
 * Adds the toast for a failed login, in Chinese and English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'launch.loginFailed': ['登录错误码：{reason}', "Couldn't log in: {reason}"],
})
