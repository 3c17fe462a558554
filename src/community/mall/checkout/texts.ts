/*
 * Adds the checkout's texts, Chinese first and English second, with the same placeholders in both.
 * `checkout.placed` is for an order that turns out to exist already, `checkout.placedLate` for one
 * that went through after the buyer had left the page.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'checkout.group': ['【拼团】', '[Group buy] '],
  'checkout.flash': ['【秒杀】', '[Flash sale] '],
  'checkout.chooseCoupon': ['选择优惠券', 'Choose a coupon'],
  'checkout.noCoupons': ['暂无可用优惠券', 'No coupons apply'],
  'checkout.scoreTips': ['{points} 积分抵 ¥{amount}', '{points} for ¥{amount}'],
  'checkout.mark': ['备注信息', 'Note'],
  'checkout.markHint': ['请填写备注信息，150字以内', 'Anything we should know? Up to 150 characters'],
  'checkout.due': ['实付款', 'Total'],
  'checkout.pay': ['立即支付', 'Pay now'],
  'checkout.placed': ['订单已提交过，请核对', 'This order has already been placed. Please check it.'],
  'checkout.placedLate': [
    '订单已提交，请到“我的订单”付款',
    'Your order was placed. Pay for it in My orders.',
  ],
  'checkout.needsAddress': ['请选择收货地址', 'Please choose a delivery address'],
})
