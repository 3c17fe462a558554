/*
 * Stands in for the login pages of WeChat, WeCom and DingTalk. The login page offers two accounts
 * and a refusal; the outcome page turns the choice into a code and carries it back, by redirect or
 * by a message to the surrounding frame. Binding a WeChat account is a separate path that redeems
 * such a code against a ticket issued earlier. Codes and bindings live in the world's identities,
 * so granting has to come before redeeming.
 */
import { asText } from '@/kit/data'
import { answers, type Call, open, refuse, reply } from '../frame'
import { escapeHtml, redirect, webPage } from '../webPage'
import { identities, KNOWN, type Provider, STRANGER, weChatBindings } from '../world/community/identities'
import { ledger } from '../world/community/ledger'
import { scene } from '../world/community/scenes'

const looks: { provider: Provider; name: string; color: string }[] = [
  { provider: 'weixin', name: '微信', color: '#07803f' },
  { provider: 'qy_weixin', name: '企业微信', color: '#1366d9' },
  { provider: 'dingding', name: '钉钉', color: '#1366d9' },
]

const style = (color: string) => `
body { max-width: 480px; min-height: 100vh; margin: auto; padding: 72px 24px 40px; text-align: center }
h1 { margin: 0 0 40px; color: ${color} }
p { margin: 0; color: #6b7080; font-size: 14px }
div { display: grid; gap: 12px; margin-top: 56px }
a { padding: 10px; border-radius: 10px; background: #f3f3f3; color: inherit; text-decoration: none }
a:first-child { background: ${color}; color: #fff; font-weight: 600 }`

const CAPTCHA_SCENES = ['dawn', 'ridge', 'snow', 'noon', 'bridge', 'lake']

const lookOf = ({ data }: Call) =>
  looks.find(({ provider }) => provider === data.provider) ?? refuse(404, 'There is no such provider.')

/** The pages on which one lets the community use an account of another service, or refuses. */
export default answers({
  'GET /providers/login': open((call) => {
    const { provider, name, color } = lookOf(call)
    // The query is encoded for the address and then escaped for the attribute, since its "&" signs
    // stand inside HTML. Refusing is the link without an openid.
    const link = (openid: string, label: string) => {
      const query = new URLSearchParams({ provider, openid, back: asText(call.data.back) })
      return `<a href="/providers/login/outcome?${escapeHtml(query.toString())}">${label}</a>`
    }
    return webPage(
      name,
      `<main><h1>${name}</h1><strong>岚峰车友社区</strong><p>申请获得你的昵称和头像</p>
<div>${link(KNOWN, '允许（山野的风）')}${link(STRANGER, '允许（新用户）')}${link('', '拒绝')}</div></main>`,
      style(color),
    )
  }),
  /** Without `back`, the page lies in a frame of the provider's own browser. */
  'GET /providers/login/outcome': open((call) => {
    const { provider, name } = lookOf(call)
    const [openid, back] = [asText(call.data.openid), asText(call.data.back)]
    // A refusal carries no openid, so no code is granted and the code stays empty. The frame is
    // still told, and a redirect goes back without the parameter.
    const code = openid && identities(call.world).grant(provider, openid)
    if (!back)
      return webPage(name, `<script>parent.postMessage({ code: '${code}' }, location.origin)</script>`)
    // The slash after the origin matters: without it, a host whose name merely begins with this
    // one would pass.
    if (!back.startsWith(`${call.origin}/`)) return refuse(400, 'The address belongs to another site.')
    // The parameters come in front of the "#", as the real ones do.
    const address = new URL(back)
    if (code) address.searchParams.set('code', code)
    // WeCom's return to a login page also gets a state; returns to other pages get the code alone.
    if (code && provider === 'qy_weixin' && back.includes('/login-reg/'))
      address.searchParams.set('state', 'STATE')
    return redirect(address.href)
  }),
  /** The community's back-end finishes the binding of a WeChat account. */
  'GET /providers/bind/*': open(({ world, path, data, origin }) => {
    const ticket = path.split('/').at(-1) ?? ''
    const { rider, jumpUrl } = weChatBindings(world).get(ticket) ?? refuse(404, 'There is no such ticket.')
    // A ticket works once. It is used up before the checks, so a refused or failed attempt needs a
    // new one as well.
    weChatBindings(world).delete(ticket)
    if (!jumpUrl.startsWith(`${origin}/`)) return refuse(400, 'The address belongs to another site.')
    if (!data.code) return redirect(jumpUrl)
    const openid = identities(world).redeem('weixin', asText(data.code))
    // An account that nobody has bound counts as the rider's own and passes, as does one already
    // bound to this rider. Only another rider's account leads back with error_code=1, leaving both
    // riders' bindings as they were.
    if ((identities(world).riderOf('weixin', openid) ?? rider) !== rider)
      return redirect(`${jumpUrl}?error_code=1`)
    identities(world).bind('weixin', openid, rider)
    ledger(world).of(rider.userId).hasWeChat = true
    return redirect(jumpUrl)
  }),

  /** Opens the community as if inside `browser`: wechat, wecom, dingtalk or plain. The choice lasts for the tab. */
  'GET /sandbox/community': open(() =>
    webPage(
      '岚峰车友社区',
      `<script>
const browser = new URLSearchParams(location.search).get('browser') ?? ''
sessionStorage.simulation = JSON.stringify({ ...JSON.parse(sessionStorage.simulation ?? '{}'), browser })
location.replace('/hybrid/html/cmty/')
</script>`,
    ),
  ),

  'GET /public/frontend/tfgg-verify/*': open(({ path }) => {
    // Pictures count from 1: "3.jpg" is "snow", drawn as scene "snow-3". A name without a number
    // gives NaN, which finds no scene and ends in the 404.
    const place = Number(/(\d+)\.jpg$/.exec(path)?.[1])
    const name = CAPTCHA_SCENES[place - 1] ?? refuse(404, 'There is no such picture.')
    // The puzzle is wider than a scene.
    const picture = scene(`${name}-${place}`)?.replace('<svg ', '<svg preserveAspectRatio="xMidYMid slice" ')
    return reply(picture, { type: 'image/svg+xml' })
  }),
})
