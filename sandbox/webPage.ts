import { reply, type Reply } from './frame'

const style = `
* { box-sizing: border-box }
body { margin: 0; padding: 16px 16px 40px; font: 16px/1.75 'Noto Sans SC Variable', system-ui, sans-serif; color: #0b1026; background: #fff }
img { width: 100%; border-radius: 12px }
h1 { font-size: 20px; line-height: 1.4 }
time { color: #6b7080; font-size: 13px }
a { display: inline-block; color: #c2410c }`

const dark = `
@media (prefers-color-scheme: dark) {
  body { color: #f2f4fa; background: #151a2b }
  time { color: #9296a3 }
  a { color: #ff9a66 }
}`

/** A page of an outside web site, styled like the app. */
export function webPage(title: string, body: string, ownStyle = ''): Reply {
  return reply(`<!doctype html><html lang="zh-CN"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, viewport-fit=cover"><title>${title}</title><link rel="icon" href="data:,">
<link rel="stylesheet" href="/sandbox/fonts/index.css"><style>${style}${ownStyle}</style></head><body>${body}</body></html>`)
}

/** The brand's own pages follow the phone into the dark, as the app around them does. */
export const brandPage = (title: string, body: string): Reply => webPage(title, body, dark)

export function redirect(url: string): Reply {
  return reply('', { status: 303, headers: { location: url } })
}

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
}
