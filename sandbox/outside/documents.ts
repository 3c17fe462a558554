import { createHash } from 'node:crypto'
import { answers, open, refuse, reply } from '../frame'
import { brandPage } from '../webPage'
import { documents } from '../world/documents'
import { timeText } from '../world/time'

/** The simulated instrument reads its new version from the first line. */
const firmware = Buffer.concat([Buffer.from('FIRMWARE 2.1.25\n'), Buffer.alloc(512 * 1024, 'firmware')])
const digest = createHash('sha256').update(firmware).digest('hex')

export default answers({
  /** A document as a web page of its own. */
  'GET /sandbox/documents/*': open(({ path, world }) => {
    const document = documents(world).all.find(({ id }) => path.endsWith(`/${id}`))
    if (!document) return refuse(404, 'There is no such document.')
    const { title, html, picture, newsType, time } = document
    // The app puts its own heading above a guide.
    if (document.catalogNo === 'APP_CAR_MANUAL') {
      return brandPage(title, `<div id="content"><img src="${picture}" alt="">${html}</div>`)
    }
    const image = newsType ? `<img src="${picture}" alt="">` : ''
    return brandPage(
      title,
      `${image}<h1>${title}</h1><time>${timeText(time)}</time><div id="content">${html}</div>`,
    )
  }),
  /** Where the message about the instrument's new firmware leads. */
  'GET /sandbox/pages/upgrade': open(() =>
    brandPage(
      '仪表升级',
      `<h1>仪表固件 2.1.25</h1><p>新增骑行数据卡片，导航投屏更清晰。</p>
<p>请连接仪表的 Wi-Fi 后升级，全程约十分钟：<a href="/sandbox/files/instrument-2.1.25.bin?sha256=${digest}">立即升级</a></p>`,
    ),
  ),
  'GET /sandbox/files/instrument-2.1.25.bin': open(() =>
    reply(firmware, {
      type: 'application/octet-stream',
      headers: { 'content-length': `${firmware.length}` },
    }),
  ),
})
