/** A link whose text ends like this starts the instrument's upgrade. */
const UPGRADE_LINK_ENDING = '立即升级'

/**
 * Runs in the frame before the page's own scripts and then removes itself. They never see the key, so only a real
 * tap can be reported.
 */
const clickForwarder = (key: string) => `<script>{
  const app = parent
  document.currentScript.remove()
  addEventListener('click', (event) => {
    const link = event.isTrusted && event.target.closest('a[href]')
    if (!link) return
    if (link.textContent.endsWith('${UPGRADE_LINK_ENDING}')) {
      event.preventDefault()
      app.postMessage({ key: '${key}', href: link.href }, '*')
    } else if (link.href.includes('#') && link.href.split('#')[0] === document.baseURI.split('#')[0]) {
      // Followed, it would load the address itself, without this script.
      event.preventDefault()
      document.getElementById(decodeURIComponent(link.hash.slice(1)))?.scrollIntoView()
    }
  }, true)
}</script>`

/** A fetched page as a frame's document: relative addresses resolve against `url`, upgrade links are reported. */
export function framedPage(html: string, url: string, key: string): string {
  const base = `<base href="${url.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)}">`
  const head = /<head(\s[^>]*)?>/i.exec(html)
  const place = head ? head.index + head[0].length : 0
  return clickForwarder(key) + html.slice(0, place) + base + html.slice(place)
}
