/*
 * Answers the requests for the about page and for help articles. Both handlers are wrapped in
 * `open` and use no rider. Contact and registration details come from `initConfig`, so they agree
 * with what the app reads there, while the licences are drawn here as pictures and the articles
 * are kept in a table.
 */
import { asNumber } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse } from '../frame'
import { initConfig } from '../world/community/initConfig'

/**
 * Keyed by the id that the app asks for; the first text is the title, the others become one
 * paragraph each.
 */
const articles: Record<number, [title: string, ...lines: string[]]> = {
  1: [
    '关于等级',
    '发帖、评论和签到都能获得经验，每 300 点经验升一级，最高 9 级。',
    '等级显示在昵称旁边，不会因为长时间未登录而下降。',
  ],
  4: [
    '签到规则',
    '每天可以签到一次，连续签到的天数越多，获得的积分越多。',
    '每次签到获得 5 积分，另按连续天数加赠，每天最多加赠 5 积分。',
    '中断一天后，连续天数从头计算，已经获得的积分不受影响。',
    '积分可以在积分商城兑换好物，也可以用来打赏和发布悬赏。',
  ],
}

/**
 * Title and number go into the markup as they are, so they must not contain `<` or `&`.
 */
function licence(title: string, number: string): string {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 412" font-family="serif" text-anchor="middle">
    <rect width="600" height="412" fill="#fdf8ec"/>
    <g fill="none" stroke="#b9934a"><rect x="20" y="20" width="560" height="372" stroke-width="5"/><rect x="32" y="32" width="536" height="348"/></g>
    <text x="300" y="120" font-size="36" font-weight="700" fill="#8a6420">${title}</text>
    <g font-size="19" fill="#4a4030"><text x="300" y="190">岚峰机车有限公司</text><text x="300" y="228">${number}</text></g>
    <g fill="#d43c33" opacity=".8"><circle cx="470" cy="305" r="46" fill="none" stroke="#d43c33" stroke-width="4"/><text x="470" y="315" font-size="26">样张</text></g>
  </svg>`
  // Unencoded, the `#` of the first colour would end the address and cut the picture off.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

export default answers({
  'POST /agapi/common/aboutUs': open(({ origin }) => {
    const config = initConfig(origin)
    return {
      webSite: {
        website_logo: config.website_logo,
        website_name: config.website_name,
        website_introduce: '2019 年从一个十二人的群开始，现在每天有上万台车从这里出发。',
        synopsis_aligning_way: '0',
        business_cooperation: 'bd@example.com',
        feedback: config.h5_cop_complaint,
        service_link: `tel:${config.shop_phone}`,
      },
      pcSet: {
        icp: config.h5_icp,
        gaba: config.h5_gaba,
        link: config.h5_gaba_link,
        copyright: config.h5_copyright,
      },
      companyInformation: [
        licence('营业执照', '91330106000000000X'),
        licence('增值电信业务经营许可证', '浙B2-00000000'),
      ],
    }
  }),
  'POST /agapi/common/article': open(({ data }) => {
    // `refuse` doesn't return, so an id without an article ends here and the title is present
    // below.
    const [title, ...lines] = articles[asNumber(data.id)] ?? refuse(400, '内容不存在')
    return { title, info: lines.map((line) => `<p>${line}</p>`).join('') }
  }),
})

export const examples: Examples = {
  'packageA/article/article': { query: { id: 4 } },
}
