import { asText } from '@/kit/data'
import { answers, open, refuse } from '../frame'

const plans = [
  [1, '月度会员', '15.00', '20.00', 0, true],
  [2, '年度会员', '128.00', '180.00', 1, true],
  [3, '永久会员', '399.00', '599.00', 0, false],
] as const

const rights = ['商城会员价', '课程免费听', '活动优先报名', '专属头像框']

export default answers({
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
