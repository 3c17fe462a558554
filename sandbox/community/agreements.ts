/*
 * Answers the endpoints for agreements, frequent questions and basic app settings. Agreements are
 * found by id and questions by position; both turn their lines into paragraphs with the same
 * helper and refuse with a 400 when nothing is found. The settings are picked from `initConfig`,
 * which is given the caller's origin, and a few of them can be replaced through the world's
 * settings.
 */
import { asNumber } from '@/kit/data'
import { answers, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { agreements } from '../world/articles'
import { initConfig } from '../world/community/initConfig'

const html = (lines: string[]) => lines.map((line) => `<p>${line}</p>`).join('')

/** The agreements, by id. */
const texts: Record<number, [name: string, ...lines: string[]]> = {
  1: agreements.APP_USER_AGREEMENT ?? ['用户协议'],
  2: agreements.APP_PRIVACY_POLICY ?? ['隐私协议'],
  12: [
    '付费圈子服务协议',
    '付费后即可浏览圈子的全部内容，订阅到期后可以续费。',
    '虚拟内容一经售出，不支持退款。',
  ],
  13: [
    '圈子创建协议',
    '圈主需要及时处理违规内容，维护友善的讨论氛围。',
    '连续三个月没有新内容的圈子会被归档。',
  ],
  14: [
    '注销须知',
    '注销后，账号将无法登录，个人资料、积分和等级会被清除且无法恢复。',
    '钱包余额、优惠券和会员权益视为自愿放弃，请在注销前处理。',
    '已发布的内容不会自动删除，如有需要请先自行删除。',
  ],
  15: ['会员服务协议', '会员权益自支付成功时起生效，到期后自动停止。', '权益内容如有调整，会提前七天通知。'],
}

const article = (id: number) => {
  // The first element is the name and the rest are paragraphs, so an entry with a name alone, like
  // the fallbacks of 1 and 2, gives empty content.
  const [name, ...lines] = texts[id] ?? refuse(400, '内容不存在')
  return { id, name, content: html(lines) }
}

/**
 * A question's id is its place plus one. Inserting or reordering entries therefore changes what
 * existing ids mean, while appending keeps them.
 */
const questions = [
  [
    '收不到验证码怎么办？',
    '请检查短信是否被拦截，并在 60 秒后重新获取。',
    '仍然收不到时，请换一种登录方式，或联系客服。',
  ],
  ['忘记密码了怎么办？', '在登录页点“忘记密码”，用手机验证码即可重新设置。'],
  ['手机号换了，怎么登录？', '先用旧手机号的密码登录，在“账号与安全”中换绑。旧号已停用的，请联系客服。'],
  ['可以用车主应用的账号登录吗？', '可以。在车主应用中打开社区，会自动登录。'],
] as const

export default answers({
  'POST /agapi/common/one_agreement_data': open(({ data }) => article(asNumber(data.id))),
  'POST /agapi/common/getUserProtocol': open(() => [1, 2].map((id) => ({ id, name: texts[id]?.[0] }))),
  'POST /agapi/common/getProtocolText': open(({ data }) => article(asNumber(data.id))),
  'POST /agapi/common/userAgreement': open(() => article(1)),
  'POST /agapi/common/getAgreement': open(() => ({
    agent_xieyi_config: html([
      '一、推广员通过海报或链接邀请车友，车友下单后，推广员按商品页标明的金额获得佣金。',
      '二、推广员应如实介绍商品，不得虚假宣传，不得以刷单等方式骗取佣金。',
      '三、佣金在订单完成后结算，退款的订单不计佣金。',
      '四、违反本协议的，社区可以停止其推广资格。',
    ]),
  })),
  'GET /agapi/common/getCopyRight': open(({ origin }) => {
    const { h5_icp, h5_copyright } = initConfig(origin)
    return { h5_icp, h5_copyright }
  }),
  'POST /agapi/common/faqList': open(({ data }) =>
    rowsOfPage(
      questions.map(([title], place) => ({ id: place + 1, title })),
      data,
    ),
  ),
  'POST /agapi/common/faq': open(({ data }) => {
    // Id 2 reads index 1. Id 0 reads index -1, which is undefined, and is refused like an id past
    // the end.
    const [title, ...lines] = questions[asNumber(data.id) - 1] ?? refuse(400, '内容不存在')
    return { title, desc: html(lines) }
  }),

  'GET /agapi/common/getAppBasicConfig': open(({ origin, world }) => {
    // For `token_recharge` the configured value is only the fallback behind the world's setting;
    // the other picked fields are passed on unchanged.
    const { community, reward_open, shop_phone, token_name, token_recharge } = initConfig(origin)
    return {
      community,
      reward_open,
      shop_phone,
      token_name,
      token_recharge: world.setting('token_recharge', token_recharge),
      usable_range: world.setting('usable_range', 1),
    }
  }),
  'GET /agapi/common/getEmpower': open(({ origin }) => ({ open_list: initConfig(origin).open_list })),
  'POST /agapi/common/getAppVersion': open(({ origin, data }) => ({
    platform: asNumber(data.platform, 2),
    version: '3.4.0',
    content: '',
    ios_url: `${origin}/store/ios`,
    url: `${origin}/store/android`,
  })),
})
