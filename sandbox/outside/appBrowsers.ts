import { readFile } from 'node:fs/promises'
import { answers, open, refuse, reply } from '../frame'
import { uploads } from '../world/uploads'

const script = (name: string) =>
  open(async () =>
    reply(await readFile(`${import.meta.dirname}/appBrowsers/${name}.js`, 'utf8'), {
      type: 'text/javascript; charset=utf-8',
    }),
  )

/** What WeChat, DingTalk and the service that installs the app give to pages in a browser. */
export default answers({
  'GET /weixin/sdk.js': script('weixin'),
  'GET /dingtalk/sdk.js': script('dingTalk'),
  'GET /app-install/sdk.js': script('appInstall'),

  /** Where WeChat keeps pictures that pages upload; the site's back-end fetches them by their id. */
  'POST /weixin/media': open(({ files, world }) => uploads(world).keep(files[0] ?? refuse(400, '缺少图片'))),
})
