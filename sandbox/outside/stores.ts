import { answers, open, reply } from '../frame'

/** The app stores' web pages, for phones without a store. */
export default answers({
  'GET /store/*': open(() =>
    reply(`<!doctype html><html lang="zh-CN"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>应用商店</title></head>
<body style="font: 16px/1.75 system-ui, sans-serif; padding: 24px"><h1>骑行</h1><p>已是商店里的最新版本。</p></body></html>`),
  ),
})
