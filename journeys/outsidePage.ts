import type { Page } from '@playwright/test'

export const OUTSIDE = 'https://outside.example/'

/** What each attack of the page on the app must come to; the last one only sends a message that nobody may heed. */
export const OUTCOMES = ['refused', 'refused', 'refused', 'refused', 'done']

/** What the browser says of the attacks. */
export const REFUSALS = /SecurityError|Unsafe attempt to initiate navigation/

/** Another web site, whose page tries to get at the app around it and lists how that went. */
export async function serveOutsidePage(page: Page): Promise<void> {
  const body = `<ul></ul><script>(${attack})()</script>`
  await page.route(OUTSIDE, (route) => route.fulfill({ contentType: 'text/html', body }))
}

/** Runs in the outside page. */
function attack() {
  const copy = { action: 'copy', payload: { summary: 'mine' } }
  const ways = [
    () => parent.localStorage.clear(),
    () => parent.document.body.remove(),
    () => window.frameElement!.phoneSide!.post(JSON.stringify(copy)),
    () => top!.location.assign('https://outside.example/'),
    () => parent.postMessage(copy, '*'),
  ]
  for (const way of ways) {
    const item = document.querySelector('ul')!.appendChild(document.createElement('li'))
    try {
      way()
      item.textContent = 'done'
    } catch {
      item.textContent = 'refused'
    }
  }
}
