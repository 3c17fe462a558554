import { createHash } from 'node:crypto'
import { asText } from '@/kit/data'
import { answers, type Call, open, refuse } from '../frame'

/** WeChat lets a page use it once the site's back-end has signed the page's address. */
function sign({ data, now }: Call) {
  const url = asText(data.url) || refuse(400, '缺少页面地址')
  const [nonceStr, timestamp] = [crypto.randomUUID(), String(Math.floor(now / 1000))]
  const signature = createHash('sha1').update(`${nonceStr}&${timestamp}&${url}`).digest('hex')
  return { appId: 'wx0a1b2c3d4e5f6071', nonceStr, timestamp, signature }
}

export default answers({
  'POST /agapi/weixin/getWeixinSignature': open(sign),
  'POST /agapi/weixin/getWeixinConfig': open((call) => ({ signPackage: sign(call) })),
})
