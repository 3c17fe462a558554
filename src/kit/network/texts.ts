/*
 * Registers the Chinese and English messages that `transportFailure` looks up by its reason.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'kit.network.network': ['网络连接失败，请稍后重试', "Can't connect. Please try again."],
  'kit.network.timeout': ['网络响应超时，请稍后重试', 'The request timed out. Please try again.'],
  'kit.network.abort': ['', ''],
})
