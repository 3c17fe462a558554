/*
 * Registers the cashier's wording in Chinese and English as a side effect of being imported. Code
 * that calls `t` with one of these keys needs that import to have run first, which is why the
 * tests of the payments import it too.
 */
import { addTexts } from '@/kit/text'

// Each key holds the Chinese text, then the English one. Names in braces are filled in from the
// values given to `t`, so both languages must use the same names, though their order may differ,
// as in "cashier.tokensLeft". The payment tests compare the Chinese wording of "cashier.paid" and
// "cashier.paidBefore" literally.
addTexts({
  'cashier.title': ['支付订单', 'Pay'],
  'cashier.orderInfo': ['订单信息', 'Your order'],
  'cashier.goods': ['商品', 'Item'],
  'cashier.balanceTopUp': ['余额充值', 'Balance top-up'],
  'cashier.orderAmount': ['订单金额', 'Order total'],
  'cashier.chooseChannel': ['请选择支付方式', 'Pay with'],
  'cashier.noChannel': ['这里暂无可用的支付方式', "You can't pay for this here right now"],
  'cashier.balanceLeft': ['（余额：{amount}）', '(¥{amount})'],
  'cashier.tokensLeft': ['（{name}：{amount}）', '({amount} {name})'],
  'cashier.due': ['应付金额：', 'Total: '],
  'cashier.confirm': ['确认支付', 'Pay now'],
  'cashier.short': ['余额不足', 'Balance too low'],
  'cashier.topUp': ['余额不足，去充值', 'Top up to pay'],
  'cashier.giveUp': [
    '若订单未支付将自动取消，确认放弃支付吗',
    'Unpaid orders are canceled automatically. Leave without paying?',
  ],
  'cashier.leave': ['确定', 'Leave'],
  'cashier.stay': ['取消', 'Stay'],

  'cashier.paying': ['正在支付，请稍候', 'Payment in progress. Please wait.'],

  'cashier.payFor': ['为“{title}”支付 {amount}', 'Pay {amount} for {title}'],
  'cashier.verify': ['验证密码', 'Payment PIN'],
  'cashier.forgot': ['忘记密码', 'Forgot PIN?'],

  'cashier.notBound': ['未绑定微信', "WeChat isn't linked"],
  'cashier.bindNow': ['立即绑定', 'Link now'],
  'cashier.wait': ['请稍等', 'Please wait'],
  'cashier.isWeChatDone': ['请确认微信支付是否已完成', 'Did you finish paying in WeChat?'],
  'cashier.done': ['已完成', "Yes, I've paid"],
  'cashier.payAgain': ['重新支付', 'Pay again'],

  'cashier.paid': ['支付成功', 'Payment complete'],
  'cashier.paidBefore': [
    '上次的支付已成功，未重复扣除',
    "You already paid for this. You weren't charged again.",
  ],
  'cashier.paidEarlier': ['订单已支付', 'This order is already paid'],
  'cashier.showOrder': ['查看订单', 'View order'],
  'cashier.showSignUp': ['查看报名', 'View sign-up'],
  'cashier.readNow': ['立即阅读', 'Read now'],
  'cashier.goHome': ['回到首页', 'Back to home'],
})
