/*
 * Registers, in Chinese and English, the warning and the two choices that `warnGuestBuyer` shows.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'guestBuy.warning': [
    '当前为游客账号，购买的内容仅绑定当前设备，更换设备或清除应用数据后都将丢失已购买的内容，建议立即登录。',
    "You aren't logged in. What you buy stays on this device, and you lose it if you switch devices or clear the app's data. We recommend logging in first.",
  ],
  'guestBuy.logIn': ['立即登录', 'Log in'],
  'guestBuy.pay': ['直接支付', 'Pay anyway'],
})
