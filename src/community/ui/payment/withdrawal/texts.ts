/*
 * Registers the Chinese and English texts of the withdrawal form, and the notice that
 * `usePayoutForm` shows before it opens the records.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'payout.available': ['账户可提现金额：', 'Available: '],
  'payout.amount': ['本次提现金额：', 'Amount'],
  'payout.amountHint': ['请输入提现金额，最低1元', 'At least ¥1'],
  'payout.channel': ['选择提现方式', 'Send to'],
  'payout.to.wechat': ['提现到微信', 'WeChat'],
  'payout.to.alipay': ['提现到支付宝', 'Alipay'],
  'payout.to.yue': ['转到钱包余额', 'My wallet'],
  'payout.unknown': [
    '上次提现的结果未知，请先查看提现记录',
    'Your last withdrawal may have gone through. Please check here first.',
  ],
})
