/*
 * Serves the privacy notice for riding reports when the address asks for an agreement, and
 * otherwise sends the browser on to the start page with a temporary redirect.
 */
import { answers, open, reply } from '../frame'
import { brandPage } from '../webPage'

const guide = `
<p>骑行报告根据您的骑行记录生成，包括里程、时长、速度和途经城市。</p>
<h2>我们使用哪些信息</h2>
<p>车辆上报的行程和轨迹，以及您的昵称和头像。报告不包含家庭住址、停车位置等敏感地点。</p>
<h2>谁能看到报告</h2>
<p>只有您自己。您主动分享后，收到链接的人可以看到分享的那一份。</p>
<h2>您可以怎么做</h2>
<p>在“骑行记录”中删除行程后，下一份报告不再包含它。您也可以联系在线客服，停止生成报告。</p>`

/** The published app shows an agreement at its own address. */
export default answers({
  'GET /index.html': open(({ query }) =>
    query.showAgreement
      ? brandPage('骑行报告个人信息保护指引', guide)
      : reply('', { status: 302, headers: { location: '/' } }),
  ),
})
