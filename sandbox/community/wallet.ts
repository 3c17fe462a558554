import { asNumber, asText } from '@/kit/data'
import { answers, open, refuse } from '../frame'

const refusal = (info: string) => () => refuse(400, info)

const texts: Record<number, [name: string, content: string]> = {
  1: ['钱包服务协议', '<p>余额只能在车友社区内使用，不计利息，可申请提现。</p>'],
  2: ['钱包帮助', '<p>充值后立即到账。提现一般在三个工作日内处理。</p>'],
}

const plans = [
  [1, '月度会员', '15.00', '20.00', 0, true],
  [2, '年度会员', '128.00', '180.00', 1, true],
  [3, '永久会员', '399.00', '599.00', 0, false],
] as const

const rights = ['商城会员价', '课程免费听', '活动优先报名', '专属头像框']

export default answers({
  'POST /payapi/Index/store_pay_order': refusal('订单不存在'),
  'GET /payapi/Index/pay_order': refusal('订单不存在'),
  'POST /payapi/Index/cancel_pay': () => ({ info: '订单已取消' }),
  'POST /payapi/Index/query_order': () => ({ trade_state: 'NOTPAY' }),
  'GET /payapi/Index/get_user_pay_set': () => ({ isWalletOpen: 1, has_password: 1 }),
  'GET /payapi/Index/get_my_wallet': () => ({
    all_money: '268.50',
    enable_money: '218.50',
    disable_money: '50.00',
    token_ios: 0,
    token_other: 20,
    status: 1,
  }),
  'POST /payapi/Index/get_payment': open(({ data }) => {
    const [name, content] = texts[asNumber(data.id)] ?? refuse(400, '内容不存在')
    return { name, content }
  }),
  'POST /payapi/Index/topup_tokens': () => ({
    money: [{ token_ios: 0, token_other: 20 }],
    recharge_remark: { name: '充值说明', content: '<p>岚币可用于打赏和付费内容，充值后不可退款。</p>' },
    meal: [6, 30, 68, 128].map((money, id) => ({
      id: id + 1,
      token_num: money * 10,
      money: money.toFixed(2),
    })),
  }),
  'POST /payapi/Index/recharge_token': ({ now }) => ({ order_id: `C${now}` }),
  'GET /agapi/com/conversion_secret_key': ({ data }) =>
    /^\w{6}$/.test(asText(data.secret_key_num)) ? refuse(400, '卡号不存在') : refuse(400, '请输入 6 位卡号'),
  'GET /agapi/com/conversion_secret_key_record': () => [],

  'GET /agapi/membership/get_membership_info': () => refuse(400, '您还不是会员'),
  'GET /agapi/membership/get_item': open(() =>
    plans.map(([id, name, selling_price, origin_price, is_recommend, finite]) => ({
      id,
      name,
      selling_price,
      origin_price,
      is_recommend,
      finite,
      status: true,
      is_show_origin: true,
    })),
  ),
  'GET /agapi/membership/get_right': open(({ origin }) =>
    rights.map((alias, sort) => ({
      id: sort + 1,
      alias,
      sort,
      jump: 2,
      url: '',
      icon: `${origin}/sandbox/pictures/portrait-sparkles.svg`,
      content: `<p>${alias}：会员有效期内自动生效，无需领取。</p>`,
    })),
  ),
  'GET /agapi/membership/get_agreement': open(() => ({
    name: '会员服务协议',
    content: '<p>会员权益自支付成功时起生效，到期后自动停止。</p>',
  })),
  'GET /agapi/membership/get_setting': open(({ origin }) => ({
    name: '骑士会员',
    background: `${origin}/sandbox/pictures/scene-dusk-7.svg`,
    is_open: 1,
  })),
  'GET /agapi/membership/get_history': () => [],
  'GET /agapi/membership/get_order': () => [],
  'POST /agapi/membership/confirm_order'({ data, now }) {
    const [id, , selling_price] =
      plans.find((plan) => plan[0] === Number(data.id)) ?? refuse(400, '套餐不存在')
    return { item_info: { id, selling_price }, order_key: `M${now}` }
  },
  'POST /agapi/membership/create_order': ({ now }) => ({ order_id: `M${now}` }),
})
