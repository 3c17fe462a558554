/*
 * Shows a spinner and lets the phone switch between it and a failure message through two global
 * hooks. The query sets the language and decides whether a back button is offered. It all runs
 * once on import, so the markup must already be there: `find` throws on a missing element, and the
 * steps after it would not run.
 */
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

/** Matches the spinners of the phone app and the community, which show before and after it. */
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
  // The font is fetched only here, since the spinner alone shows no text.
  loadParentFont()
  icon.hide()
  find('failure').hidden = false
}

/** Reuses the Chinese web font of the phone app, if it has loaded one. */
function loadParentFont(): void {
  const font = window.frameElement?.ownerDocument.querySelector<HTMLLinkElement>('link[href*="wght"]')
  // An existing stylesheet link ends this, so repeated failures add the font only once.
  if (!font || document.querySelector('link[rel=stylesheet]')) return
  document.head.append(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: font.href }))
}

// The markup's own text stays for `zh-CN`; another value, or none, gives English. The keys of
// `ENGLISH` are element ids.
if (query.get('APP_LANG') !== 'zh-CN') {
  document.documentElement.lang = 'en-US'
  find('loading').ariaLabel = 'Loading'
  for (const [id, text] of Object.entries(ENGLISH)) find(id).textContent = text
}
icon.render('#loading')

exposeHook('showLoading', showLoading)
exposeHook('showFail', showFail)
// The phone's back key thus does the same as the back button: it asks the phone to close the page.
exposeHook('onAppBack', host.goBack)

find('back').hidden = !query.get('showBack')
find('back').addEventListener('click', host.goBack)
find('reload').addEventListener('click', () => postToPhone({ action: 'reloadPage' }))
