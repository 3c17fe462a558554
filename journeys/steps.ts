import { type BrowserContext, expect, type Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { PAY_PASSWORD } from '../sandbox/world/community/ledger'
import { postbox } from '../sandbox/world/postbox'
import { topPage } from './openPage'

// The small steps that journeys are made of.

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/** Taps the last button of that name, which is that of the top page or of a dialog above it. */
export const tap = (page: Page, name: string | RegExp) => button(page, name).last().tap()

/** Taps a button of the open dialog or sheet. */
export const choose = (page: Page, name: string) =>
  page.getByRole('dialog').getByRole('button', { name, exact: true }).last().tap()

/** A page that has only just appeared takes no touches. */
export const takesTouches = (page: Page) => expect(page.locator('.pages.busy')).toHaveCount(0)

export async function swipe(
  page: Page,
  from: [x: number, y: number],
  to: [x: number, y: number],
): Promise<void> {
  await takesTouches(page)
  const touch = await page.context().newCDPSession(page)
  for (let step = 0; step <= 4; step++) {
    const point = { x: from[0] + ((to[0] - from[0]) * step) / 4, y: from[1] + ((to[1] - from[1]) * step) / 4 }
    await touch.send('Input.dispatchTouchEvent', {
      type: step ? 'touchMove' : 'touchStart',
      touchPoints: [point],
    })
  }
  // The finger rests before it lifts: during a fling the browser would swallow the next tap.
  const timestamp = Date.now() / 1000 + 0.2
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  await touch.detach()
}

/** The content of the selected tab. */
export const pane = (page: Page) => page.locator('[role=tabpanel]:not([inert])').last()

export const expectText = (page: Page, text: string | RegExp) =>
  expect(topPage(page).getByText(text).first()).toBeVisible()

export const expectPage = (page: Page, route: string) =>
  expect(topPage(page)).toHaveAttribute('data-page', route)

/** The same page in another tab of the browser. */
export async function openSecondTab(context: BrowserContext, page: Page): Promise<Page> {
  const tab = await context.newPage()
  // An address with an environment would start a new session for both.
  await tab.goto('/sandbox/blank')
  await tab.evaluate((address) => history.replaceState({}, '', address), page.url())
  await tab.reload()
  return tab
}

/** On the community's login page, once the session has lapsed. */
export async function logInAgain(page: Page, { world }: Sandbox): Promise<void> {
  await page.getByRole('textbox', { name: '手机号', exact: true }).fill('13800000001')
  await tap(page, '获取验证码')
  await expect(page.getByText(/^5\d秒$/)).toBeVisible()
  await page
    .getByRole('textbox', { name: '验证码', exact: true })
    .fill(postbox(world).sent.at(-1)?.code ?? '')
  await tap(page, '登录')
  await tap(page, '同意并继续')
}

/** Types the community's pay password. */
export const typePin = (page: Page) => topPage(page).getByLabel('6 位数字').fill(PAY_PASSWORD)

/** In the community's cashier. */
export async function payFromBalance(page: Page): Promise<void> {
  await page.getByRole('radio', { name: /余额支付/ }).check()
  await tap(page, '确认支付')
  await typePin(page)
}

/** Keeps a path's requests back until the returned function is called. */
export async function hold(page: Page, path: string): Promise<() => void> {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(`**/${path}*`, (route) => released.then(() => route.fallback()))
  return release
}

/** Presses what lies over the knob of the vehicle tab's slide control, which should be the knob. */
export async function pressKnob(page: Page, name: string): Promise<{ x: number; y: number }> {
  const knob = await page.getByRole('button', { name }).boundingBox()
  if (!knob) throw new Error('There is no slide control.')
  const [x, y] = [knob.x + knob.width / 2, knob.y + knob.height / 2]
  await page.mouse.move(x, y)
  await page.mouse.down()
  return { x, y }
}

export async function slideToUnlock(page: Page): Promise<void> {
  const { x, y } = await pressKnob(page, '右滑开机')
  await page.mouse.move(x + 100, y, { steps: 5 })
  await page.mouse.move(x + 300, y, { steps: 5 })
  await page.mouse.up()
}
