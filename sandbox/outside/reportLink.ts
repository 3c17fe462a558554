import { answers, open } from '../frame'
import { webPage } from '../webPage'

/** Where the QR code of a ride report leads. */
export default answers({
  'GET /app/share/': open(({ query }) => {
    const route = /^\/pages\/ridingReport\/[\w?=&]+$/.test(query.url ?? '') ? query.url : ''
    return webPage(
      '骑行报告',
      `<img src="/sandbox/posters/report.svg" alt=""><h1>你的骑行报告已经生成</h1>
<p><a href="/#${route}">在 App 中打开</a> · <a href="/store/android">下载 App</a></p>`,
    )
  }),
})
