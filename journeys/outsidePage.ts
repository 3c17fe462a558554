import { expect, type FrameLocator, type Page } from '@playwright/test'

export const OUTSIDE = 'https://outside.example/'

/** How each attack must end. The last one only posts a message, which the app must ignore. */
const OUTCOMES = ['refused', 'refused', 'refused', 'refused', 'done']

/** The errors that the browser logs when it blocks the attacks. */
export const REFUSALS = /SecurityError|Unsafe attempt to initiate navigation/

/** Another web site, whose page tries to get at the app around it and lists how that went. */
export async function serveOutsidePage(page: Page, address = OUTSIDE): Promise<void> {
  const body = `<button>Attack</button><ul></ul><script>document.querySelector('button').onclick = ${attack}</script>`
  await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body }))
}

/** The attacks need a tap: without one, the browser itself forbids a frame to navigate the top window. */
export async function expectAttacksToFail(outside: FrameLocator): Promise<void> {
  await outside.getByRole('button', { name: 'Attack' }).tap()
  await expect(outside.getByRole('listitem')).toHaveText(OUTCOMES)
}

/** Runs in the outside page. */
function attack() {
  const copy = { action: 'copy', payload: { summary: 'mine' } }
  const ways = [
    () => parent.localStorage.clear(),
    () => parent.document.body.remove(),
    () => window.frameElement!.phoneSide!.post(JSON.stringify(copy)),
    // `assign` is closed to other origins anyway; only the frame's sandbox stops `replace`.
    () => top!.location.replace('https://outside.example/'),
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
