/*
 * Registers the two notices for a login that fails, in Chinese and English, when the module is
 * imported.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'autoLogin.notDocked': ['系统未开通第三方平台对接', "This community isn't linked to another platform"],
  'autoLogin.failed': ['登录失败，请检查网络后重试', "Couldn't log in. Check your connection and try again."],
})
