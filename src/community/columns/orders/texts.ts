/*
 * Registers the wording of the column order pages, from the checkout through the order list to the
 * review. It exports nothing: importing it is what adds the texts, so code that shows one of these
 * keys depends on that import having run.
 */
import { addTexts } from '@/kit/text'

// Each pair holds the Chinese text first and the English one second. A placeholder such as
// `{count}` has to be spelled the same in both. Keys are also used as plain strings elsewhere,
// `columnOrder.askCancel` for one, so renaming one means changing its users too.
addTexts({
  'columnOrder.coupon': ['优惠券', 'Coupon'],
  'columnOrder.couponMark': ['券', '%'],
  'columnOrder.chooseCoupon': ['选择优惠券', 'Choose a coupon'],
  'columnOrder.noCoupons': ['暂无可用优惠券', 'No coupons apply'],
  'columnOrder.goodsAmount': ['商品金额', 'Subtotal'],
  'columnOrder.due': ['实付款', 'Total'],
  'columnOrder.placed': ['订单已提交过，请核对', 'This order has already been placed. Please check it.'],
  'columnOrder.placedLate': [
    '订单已提交，请到“我的学堂”付款',
    'Your order was placed. Pay for it under My courses.',
  ],

  'columnOrder.all': ['全部', 'All'],
  'columnOrder.unpaid': ['待付款', 'To pay'],
  'columnOrder.unreviewed': ['待评价', 'To review'],
  'columnOrder.done': ['已完成', 'Done'],
  'columnOrder.none': ['没有相关订单', 'No orders here yet'],
  'columnOrder.group': ['拼团', 'Group buy'],
  'columnOrder.flash': ['秒杀', 'Flash sale'],
  'columnOrder.time': ['下单时间', 'Ordered'],
  'columnOrder.number': ['订单编号', 'Number'],
  'columnOrder.summary': ['共{count}件商品 实付款', 'Items: {count} · Total'],

  'columnOrder.cancel': ['取消订单', 'Cancel order'],
  'columnOrder.pay': ['立即支付', 'Pay now'],
  'columnOrder.details': ['查看详情', 'Details'],
  'columnOrder.receive': ['确认收货', 'Confirm receipt'],
  'columnOrder.review': ['立即评价', 'Review'],
  'columnOrder.seeReviews': ['查看评价', 'See reviews'],
  'columnOrder.askCancel': ['取消这个订单？', 'Cancel this order?'],
  'columnOrder.keep': ['保留', 'Keep it'],
  'columnOrder.askReceive': ['已经收到课程了吗？', 'Have you received the course?'],
  'columnOrder.changed': ['操作成功', 'Done'],

  'columnOrder.quality': ['内容质量', 'Content'],
  'columnOrder.reviewHint': [
    '专栏内容满足你的期望么？分享给大家你的收获吧~',
    'How was the course? Share what you learned.',
  ],
})
