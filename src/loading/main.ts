import '@/kit/look/theme.css'
import { host } from '@/kit/webview'
import { exposeHook, postToPhone } from '@/kit/webview/bridge'
import './loading.css'
import { ULoadingIcon } from './loadingIcon'

const ENGLISH = {
  message: 'Load failed, please check the network is normal and try again!',
  reload: 'Reload',
  back: 'Back',
}

const query = new URLSearchParams(location.search)

/** Like the one that the phone shows before and the community after it. */
const icon = new ULoadingIcon({
  color: 'var(--text-3)',
  inactiveColor: 'var(--line)',
  timingFunction: 'linear',
  duration: 900,
  size: 20,
})

function find(id: string): HTMLElement {
  const element = document.getElementById(id)
  if (!element) throw new Error(`The page has no #${id}.`)
  return element
}

function showLoading(): void {
  icon.show()
  find('failure').hidden = true
}

function showFail(): void {
  wearFace()
  icon.hide()
  find('failure').hidden = false
}

/** For systems without a Chinese face, the app around the page has brought one. */
function wearFace(): void {
  const face = window.frameElement?.ownerDocument.querySelector<HTMLLinkElement>('link[href*="wght"]')
  if (!face || document.querySelector('link[rel=stylesheet]')) return
  document.head.append(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: face.href }))
}

if (query.get('APP_LANG') !== 'zh-CN') {
  document.documentElement.lang = 'en-US'
  find('loading').ariaLabel = 'Loading'
  for (const [id, text] of Object.entries(ENGLISH)) find(id).textContent = text
}
icon.render('#loading')

exposeHook('showLoading', showLoading)
exposeHook('showFail', showFail)
exposeHook('onAppBack', host.goBack)

find('back').hidden = !query.get('showBack')
find('back').addEventListener('click', host.goBack)
find('reload').addEventListener('click', () => postToPhone({ action: 'reloadPage' }))
